/** `temporaryChat` in all languages: the card keeps its title when the user changes the language. */
export const temporaryChatTitles: readonly string[] = [
  'Temporary chat',
  'Chat temporal',
  'Conversa temporária',
  'Discussion éphémère',
  'Temporärer Chat',
  'Obrolan sementara',
  'Trò chuyện tạm',
  'अस्थायी चैट',
  'محادثة مؤقتة',
  '一時チャット',
  '임시 대화',
  '临时聊天',
  '臨時聊天',
];
