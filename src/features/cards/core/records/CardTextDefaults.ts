/** Texts that records fall back to, in the shown language. The page hands them to the store. */
export interface CardTextDefaults {
  readonly senderName: string;
  readonly receiverName: string;
}
