import type { CDPSession, Page } from '@playwright/test';

/** What a phone has to check its owner, such as a fingerprint sensor. */
export class OwnerCheck {
  private constructor(
    private readonly devTools: CDPSession,
    private readonly authenticatorId: string,
  ) {}

  static async addTo(page: Page): Promise<OwnerCheck> {
    const devTools = await page.context().newCDPSession(page);
    await devTools.send('WebAuthn.enable');
    const { authenticatorId } = await devTools.send('WebAuthn.addVirtualAuthenticator', {
      options: {
        protocol: 'ctap2',
        transport: 'internal',
        hasResidentKey: true,
        hasUserVerification: true,
        isUserVerified: true,
        automaticPresenceSimulation: true,
      },
    });
    return new OwnerCheck(devTools, authenticatorId);
  }

  /** From now on it is the owner who touches it, or somebody else. */
  async meet(who: 'owner' | 'stranger'): Promise<void> {
    const { authenticatorId } = this;
    await this.devTools.send('WebAuthn.setUserVerified', { authenticatorId, isUserVerified: who === 'owner' });
  }

  /** Nobody touches it any more, so it goes on waiting. */
  async waitForTouch(): Promise<void> {
    const { authenticatorId } = this;
    await this.devTools.send('WebAuthn.setAutomaticPresenceSimulation', { authenticatorId, enabled: false });
  }

  /** What phones do with all apps' keys when a new finger is added. */
  async forgetKeys(): Promise<void> {
    await this.devTools.send('WebAuthn.clearCredentials', { authenticatorId: this.authenticatorId });
  }
}
