import { minuteMillis } from '../time/durations';
import type { Biometrics } from './Biometrics';

const timeout = minuteMillis;
const refusals = ['NotAllowedError', 'AbortError', 'TimeoutError'];
/** The place of the flags in what the authenticator signs, and the one that tells that it checked its owner. */
const flagsByte = 32;
const isOwnerFlag = 4;

/** Asks through a passkey that no server knows. */
export class WebBiometrics implements Biometrics {
  async isAvailable(): Promise<boolean> {
    if (typeof PublicKeyCredential === 'undefined') return false;
    return PublicKeyCredential.isUserVerifyingPlatformAuthenticatorAvailable();
  }

  async enrol(appName: string): Promise<string | null> {
    const publicKey: PublicKeyCredentialCreationOptions = {
      rp: { name: appName },
      user: { id: randomBytes(), name: appName, displayName: appName },
      challenge: randomBytes(),
      pubKeyCredParams: [-7, -257].map((alg) => ({ type: 'public-key', alg })),
      authenticatorSelection: {
        authenticatorAttachment: 'platform',
        userVerification: 'required',
        residentKey: 'discouraged',
      },
      timeout,
    };
    const made = await navigator.credentials.create({ publicKey }).catch(nullWhenRefused);
    return made instanceof PublicKeyCredential ? made.id : null;
  }

  async verify(name: string, signal: AbortSignal): Promise<boolean> {
    const id = Uint8Array.from(atob(name.replace(/-/g, '+').replace(/_/g, '/')), (sign) => sign.charCodeAt(0));
    const publicKey: PublicKeyCredentialRequestOptions = {
      challenge: randomBytes(),
      allowCredentials: [{ type: 'public-key', id, transports: ['internal'] }],
      userVerification: 'required',
      timeout,
    };
    const given = await navigator.credentials.get({ publicKey, signal }).catch(nullWhenRefused);
    if (!(given instanceof PublicKeyCredential)) return false;
    const { authenticatorData } = given.response as AuthenticatorAssertionResponse;
    return ((new Uint8Array(authenticatorData)[flagsByte] ?? 0) & isOwnerFlag) !== 0;
  }
}

function randomBytes(): Uint8Array<ArrayBuffer> {
  return crypto.getRandomValues(new Uint8Array(16));
}

function nullWhenRefused(error: unknown): null {
  if (error instanceof DOMException && refusals.includes(error.name)) return null;
  throw error;
}
