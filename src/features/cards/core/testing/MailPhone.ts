import { expect } from 'vitest';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import { TestExchangeDevice } from './TestExchangeDevice';

/** A phone that hears the others one by one, whenever it wants to. */
export class MailPhone extends TestExchangeDevice {
  private mail: { readonly from: MailPhone; readonly operation: CardsSyncOperation }[] = [];

  sendTo(phones: readonly MailPhone[]): void {
    const sent = this.send().map((operation) => ({ from: this, operation }));
    for (const phone of phones) if (phone !== this) phone.mail.push(...sent);
  }

  hear(sender?: MailPhone): void {
    const heard = this.mail.filter(({ from }) => !sender || from === sender);
    this.mail = this.mail.filter((letter) => !heard.includes(letter));
    const unread = this.mail.map(({ from }) => from.store.exchange.deviceId);
    this.receive(
      heard.map(({ operation }) => operation),
      unread,
    );
  }

  /** These hear everything, and are equal then. The others get their mail, too. */
  static settle(phones: readonly MailPhone[], all = phones): void {
    for (let round = 0; round === 0 || phones.some(({ mail }) => mail.length > 0); round++) {
      expect(round).toBeLessThan(15);
      for (const phone of phones) phone.hear();
      for (const phone of phones) phone.sendTo(all);
    }
    for (const phone of phones) expect(phone.shared()).toEqual(phones[0]?.shared());
  }
}
