export { openChat } from './openChat';
export { ThreadChatPageState } from './state/ThreadChatPageState';
