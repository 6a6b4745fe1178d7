export { openChat } from './openChat';
export { ThreadChatPageState, type ThreadChatServices } from './ThreadChatPageState';
