/** A server answered, but did not do what it was asked to. */
export class DavFailure extends Error {
  override readonly name = 'DavFailure';

  constructor(
    readonly status: number,
    message: string,
    /** It takes only logins that this app does not know. */
    readonly wantsOtherLogin = false,
    /** How long it asked to be left alone. */
    readonly retryAfterMillis: number | null = null,
  ) {
    super(message);
  }
}
