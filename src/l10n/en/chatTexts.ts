import { pluralIn } from '#l10n/plural';

const plural = pluralIn('en');

export const chatTexts = {
  recentChats: 'Recent chats',
  justThisConversation: 'Just this conversation',
  bubbleColor: 'Bubble color',
  conversationSettings: 'Conversation settings',
  deleteThisMessage: 'Delete this message?',
  selectMessages: 'Select messages',
  messagesNotDeletedCount: (count: number) =>
    plural(count, { one: '1 message could not be deleted', other: `${count} messages could not be deleted` }),
  editMessage: 'Edit message',
  messageEdited: 'Message edited',
  messageTime: 'Message time',
  adjustAvatarCropArea: 'Adjust the avatar crop area',
  dragAndZoomImageHint: 'Drag and zoom the image. It will be saved as 1:1 after confirmation.',
  saving: 'Saving...',
  forward: 'Forward',
  forwardToNote: 'Forward to note',
  forwarded: 'Forwarded',
  copied: 'Copied',
  switchAction: 'Switch',
  searchIcons: 'Search icons',
  hideCompletedTodos: 'Hide completed todos',
  sharedByAllConversations:
    'Names, bubble colors, showing avatars and hiding completed todos apply to all conversations.',
  showOnNotesPage: 'Show on Notes page',
  hiddenFromNotesTabHint:
    'When disabled, this conversation stays only in the Chat tab and is hidden from the Notes tab.',
  showInChats: 'Show in Chats',
  searchChatHistory: 'Search chat history',
  searchByDate: 'Search by date',
  searchSpecificContent: 'Search specific content',
  imagesAndVideos: 'Images & Videos',
  restorePriorityLabelsAndEditorDefaults: 'This will restore all priority labels and editor behavior to defaults.',
  conversationIcon: 'Conversation icon',
  whereShouldThisApply: 'Where should this apply?',
  affectsOnlyThisConversation: 'Affects only this conversation; others stay as they are',
  usedByUncustomizedConversations: "Used by every conversation that hasn't been customized",
  keepOriginalBackground: 'Keep the original background',
  customizeOnlyWhenNeeded: 'Customize only when needed',
  switchToName: (name: string) => `Switch to ${name}`,
  chatBackground: 'Chat background',
  messageSender: 'Sender',
  messageReceiver: 'Receiver',
};
