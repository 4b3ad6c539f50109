import type { ICognitoStorage } from 'amazon-cognito-identity-js';
import { readSecure, removeSecure, restartWhenChangedElsewhere, writeSecure } from '@/platform/secureStore';
import { oneAtATime } from '../backend/oneAtATime';

/** Where the identity library keeps its tokens: a table in memory, mirrored to the phone's encrypted storage. */
interface IdentityStore {
  /** Reads the entries of earlier runs, once. */
  load(): Promise<void>;
  isEmpty(): boolean;
  /**
   * Gives one sign-in access to the tokens and ends the access of the one before. When a token of the last user is renewed after the
   * sign-out, the late answer can't sign them in again.
   */
  openView(): ICognitoStorage;
}

export function createIdentityStore(prefix: string): IdentityStore {
  const table = new Map<string, string>();
  const indexName = `${encodeKey(prefix)}_index`;
  let loading: Promise<void> | undefined;
  let current: ICognitoStorage | undefined;

  // Writes to the phone's storage one after another, in the order in which the table has changed. A write that fails is only missed at the
  // next start.
  const inTurn = oneAtATime();
  const enqueue = (step: () => Promise<unknown>) => void inTurn(step).catch(() => {});

  // The storage can't list its keys, so an index entry names them. A key is added to it before its value is written, and removed after the
  // value is.
  let indexQueued = false;
  const saveIndex = () => {
    if (indexQueued) return;
    indexQueued = true;
    enqueue(() => {
      indexQueued = false;
      return writeSecure(indexName, JSON.stringify([...table.keys()]));
    });
  };

  const write = (key: string, value: string) => {
    const isNew = !table.has(key);
    table.set(key, value);
    if (isNew) saveIndex();
    enqueue(() => writeSecure(encodeKey(key), value));
  };

  const remove = (key: string) => {
    if (!table.delete(key)) return;
    enqueue(async () => {
      await removeSecure(encodeKey(key));
      saveIndex();
    });
  };

  const readAll = async () => {
    try {
      const keys: string[] = JSON.parse((await readSecure(indexName)) ?? '[]');
      await Promise.all(
        keys
          .filter((key) => key.startsWith(prefix))
          .map(async (key) => {
            const value = await readSecure(encodeKey(key));
            if (value && !table.has(key)) table.set(key, value);
          }),
      );
    } catch (error) {
      console.warn('⚠️ Failed to hydrate Cognito storage:', error);
    }
  };

  return {
    load() {
      if (!loading) {
        loading = readAll();
        // In a browser, another tab may sign in or out: this one then starts again.
        restartWhenChangedElsewhere('.LastAuthUser');
      }
      return loading;
    },
    isEmpty: () => table.size === 0,
    openView() {
      const view: ICognitoStorage = {
        getItem: (key) => (view === current ? (table.get(key) ?? null) : null),
        setItem: (key, value) => {
          if (view === current) write(key, value);
        },
        removeItem: (key) => {
          if (view === current) remove(key);
        },
        clear: () => {
          if (view === current) for (const key of [...table.keys()]) remove(key);
        },
      };
      current = view;
      return view;
    },
  };
}

/** The storage takes letters, digits, ".", "-" and "_" only. */
const encodeKey = (key: string) =>
  key.replace(/[^A-Za-z0-9.-]/g, (sign) => `_${sign.charCodeAt(0).toString(16).padStart(4, '0')}`);
