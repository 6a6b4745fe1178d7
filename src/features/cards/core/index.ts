export { blobHashesIn } from './database/blobReferences';
export type { UnreadableRow } from './database/CardsDatabase';
export { prepareCardsSchema } from './database/prepareCardsSchema';
export { CardsExchange } from './exchange/CardsExchange';
export {
  decodeOperationLines,
  decodeOperationParts,
  encodeOperationParts,
} from './exchange/operationLines';
export { restoreBackup } from './exchange/restoreBackup';
export type { OnRestoredPart } from './exchange/restoreCards';
export { changeKey } from './exchange/restoreCards';
export { cardPreferenceKey } from './preferences/cardPreferences';
export { newStickyDefaults } from './preferences/newStickyDefaults';
export { inOverviewOrder, loadOverviewOrder } from './preferences/overviewOrders';
export {
  isShownAmong,
  loadOverviewView,
  type OverviewView,
  orderKindOfView,
  type StickyOverviewLayout,
  saveOverviewMode,
  saveStickyOverviewLayout,
} from './preferences/overviewViews';
export {
  messageReminderKey,
  type ReminderList,
  readReminderLists,
  reminderPreferenceKey,
  threadReminderKey,
} from './preferences/reminderPreferences';
export { sharedKeys } from './preferences/sharedKeys';
export {
  blobHashFromImagePath,
  cardsBlobRelativePath,
  normalizeBlobHash,
} from './records/blobPaths';
export type {
  CardFileAttachment,
  CardImageAttachment,
  CardLocationAttachment,
  CardVideoAttachment,
  CardVoiceAttachment,
} from './records/CardAttachment';
export { CardAttachment } from './records/CardAttachment';
export { CardChatSettings } from './records/CardChatSettings';
export { CardMessage } from './records/CardMessage';
export { CardMessageReference } from './records/CardMessageReference';
export { CardReminder } from './records/CardReminder';
export { CardReminderSchedule } from './records/CardReminderSchedule';
export { CardsOverviewOrder } from './records/CardsOverviewOrder';
export type { ReceivedSyncOperation } from './records/CardsSyncOperation';
export { CardsSyncOperation } from './records/CardsSyncOperation';
export { CardTemplate } from './records/CardTemplate';
export type { CardTextDefaults } from './records/CardTextDefaults';
export { CardThread } from './records/CardThread';
export { CardTodoGroup, ungroupedTodoGroupId } from './records/CardTodoGroup';
export { normalizeCardColorIndex } from './records/cardColors';
export {
  CardMessageAuthor,
  CardMessageContentType,
  CardMessagePriority,
  CardMessageType,
  CardsOverviewOrderKind,
  prioritiesFromHighest,
  ReminderRepeat,
} from './records/enums';
export { largestNumber } from './records/largestNumber';
export { threadMessageKey } from './records/messageEntity';
export { type CardThreadPatch, patchedThread } from './records/patchedThread';
export { plainFileName } from './records/plainFileName';
export type { RemindedItem, StoredReminder } from './records/StoredReminder';
export {
  addToStickyBackgroundImageLibrary,
  loadStickyBackgroundImageLibrary,
  saveStickyBackgroundImageLibrary,
} from './records/stickyBackgroundImageLibrary';
export { priorityLabelsKey, usualPriorityLabels } from './records/usualPriorityLabels';
export { isJsonMap, type JsonMap } from './records/valueCoding';
export type { CardMessagePatch, CardMessagesEdit } from './store/CardMessages';
export { CardStore } from './store/CardStore';
export type { CardsChange } from './store/CardsChange';
export { CardsChangeNotifier } from './store/CardsChangeNotifier';
export type { FirstCard } from './store/CardsReader';
export type { CardsRepository } from './store/CardsRepository';
export type { FilledCard } from './store/CardThreads';
export type { Conversation, ConversationDay } from './store/Conversations';
export { visibleChecklistTemplates } from './store/checklistTemplates';
export { removeLooseFiles } from './store/looseFiles';
export { newCardMessage } from './store/newCardMessage';
export { removeForgottenFiles } from './store/removeForgottenFiles';
export { letGoOfUnnamedFiles, removeUnnamedFiles } from './store/removeUnnamedFiles';
export { TodoRules } from './store/TodoRules';
export { countItems, type ItemCounts } from './store/tileItems';
export { findLostChanges } from './testing/findLostChanges';
export { openTestCardStore } from './testing/openTestCardStore';
export { TestCardStore } from './testing/TestCardStore';
export { TestExchangeDevice } from './testing/TestExchangeDevice';
export {
  parseSteps,
  pick,
  type RandomStep,
  takeStep,
  testRandomActions,
  textOfSteps,
} from './testing/testRandomActions';
export type { CardDraft } from './texts/CardDrafts';
export { adaptedText } from './texts/joinedText';
export { SharedText, type TextChange } from './texts/SharedText';
export { TypedText } from './texts/TypedText';
