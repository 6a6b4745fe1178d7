export { ThreadChatPage } from './ThreadChatPage';
export { ThreadChatPageState, type ThreadChatServices } from './ThreadChatPageState';
