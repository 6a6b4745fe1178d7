import { WebCredentialStore } from './WebCredentialStore';

/** Name and password for a server that asks for a login. */
export interface Login {
  readonly user: string;
  readonly password: string;
}

/** Its name in the credential store. */
const loginName = 'host_login_v1';
const credentials = new WebCredentialStore();

/** The login for the server in front of this page's host, beside the passwords of other servers. */
export const hostLogin = {
  async read(): Promise<Login | null> {
    const login = await readStored();
    return login?.password ? login : null;
  },

  /** Also after its password was refused; empty when nobody gave one. */
  async readUser(): Promise<string> {
    return (await readStored())?.user ?? '';
  },

  async save(login: Login): Promise<void> {
    await credentials.write(loginName, JSON.stringify(login));
  },

  /** Forgets the password, unless the user has given another one meanwhile. */
  async refuse({ user, password }: Login): Promise<void> {
    const stored = await readStored();
    if (stored?.user === user && stored.password === password) await hostLogin.save({ user, password: '' });
  },

  async forget(): Promise<void> {
    await credentials.remove(loginName);
  },
};

async function readStored(): Promise<Login | null> {
  const stored = await credentials.read(loginName);
  return stored === null ? null : JSON.parse(stored);
}

/** The header `Authorization`. */
export function basicLogin({ user, password }: Login): string {
  const bytes = new TextEncoder().encode(`${user}:${password}`); // btoa alone fails on letters beyond Latin.
  return `Basic ${btoa(String.fromCharCode(...bytes))}`;
}
