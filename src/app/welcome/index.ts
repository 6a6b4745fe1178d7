export { StarterExperienceService } from './StarterExperienceService';
export { showHomeScreenNotice } from './showHomeScreenNotice';
export { WelcomePages } from './WelcomePages';
