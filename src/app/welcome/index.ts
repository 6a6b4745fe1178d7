export { StarterExperienceService } from './StarterExperienceService';
export { WelcomePages } from './WelcomePages';
