import { once } from '../domain/once';
import type { Host } from './bridges';
import { keyValueStore } from './key-value-store';

/** Passwords and access codes, protected by the host. They are kept nowhere else. */
export abstract class CredentialStore {
  abstract get(name: string): Promise<string | undefined>;
  abstract set(name: string, secret: string): Promise<void>;
  abstract remove(name: string): Promise<void>;
  abstract clear(): Promise<void>;
}

export function credentialStore({ phone }: Host): CredentialStore {
  if (phone) {
    return {
      get: async (name) =>
        (await phone.call<string | null>('SecureStorage', 'get', name).catch(() => null)) ?? undefined,
      set: (name, secret) => phone.call('SecureStorage', 'set', name, secret),
      remove: (name) => phone.call('SecureStorage', 'remove', name),
      clear: () => phone.call('SecureStorage', 'clear'),
    };
  }
  // Browsers offer encryption only to pages that came safely (https, or from this machine).
  return window.isSecureContext ? encryptedStore() : memoryStore();
}

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

/** Values encrypted with a key that the browser keeps and never hands out, not even to this code. */
function encryptedStore(): CredentialStore {
  const entries = keyValueStore('zantivo-credentials', 'entries');
  const keyEntry = '#key';

  const encryptionKey = async () => {
    const stored = (await entries.get(keyEntry)) as CryptoKey | undefined;
    if (stored) return stored;
    const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    return (await entries.settle(keyEntry, key)) as CryptoKey; // another window may have been first
  };
  let key = once(encryptionKey);

  const seal = async (secret: string): Promise<Sealed> => {
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const text = new TextEncoder().encode(secret);
    return { iv, data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await key(), text) };
  };

  return {
    async get(name) {
      try {
        const sealed = (await entries.get(name)) as Sealed | undefined;
        if (!sealed) return undefined;
        const open = await crypto.subtle.decrypt(
          { name: 'AES-GCM', iv: sealed.iv },
          await key(),
          sealed.data,
        );
        return new TextDecoder().decode(open);
      } catch {
        return undefined; // what nobody can read any more is asked for again
      }
    },
    async set(name, secret) {
      const sealed = await seal(secret).catch(async () => {
        // A key that has become useless would refuse every login from now on.
        await entries.delete(keyEntry);
        key = once(encryptionKey);
        return seal(secret);
      });
      await entries.set(name, sealed);
    },
    remove: (name) => entries.delete(name),
    async clear() {
      await entries.clear();
      key = once(encryptionKey);
    },
  };
}

/** Without protection nothing is stored: the person types the password again after a restart. */
function memoryStore(): CredentialStore {
  const secrets = new Map<string, string>();
  return {
    get: (name) => Promise.resolve(secrets.get(name)),
    set: (name, secret) => Promise.resolve(void secrets.set(name, secret)),
    remove: (name) => Promise.resolve(void secrets.delete(name)),
    clear: () => Promise.resolve(secrets.clear()),
  };
}
