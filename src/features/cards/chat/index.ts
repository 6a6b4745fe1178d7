export { openChat } from './openChat';
export { ThreadChatPageState } from './ThreadChatPageState';
