import { isKept } from './keptAddress';

const STORE = 'files';

/** Runs one request on the files that a browser keeps, and answers once it is on the disk. */
export function inBrowserFiles<T>(
  mode: IDBTransactionMode,
  ask: (files: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  return new Promise<IDBDatabase>((resolve, reject) => {
    const opening = indexedDB.open('vorka-kept-files');
    opening.onupgradeneeded = () => opening.result.createObjectStore(STORE);
    opening.onsuccess = () => resolve(opening.result);
    opening.onerror = () => reject(opening.error);
  }).then((database) =>
    new Promise<T>((resolve, reject) => {
      const transaction = database.transaction(STORE, mode, { durability: 'strict' });
      const request = ask(transaction.objectStore(STORE));
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error);
    }).finally(() => database.close()),
  );
}

/** Reads a stored file (see `keepFile`) or a blob address of this page. */
export async function readBlob(address: string): Promise<Blob> {
  // Not worded like a network failure: the queue of uploads would try a missing file again for ever.
  const missing = () => new Error('The file no longer exists');
  if (!isKept(address)) {
    const response = await fetch(address).catch(() => Promise.reject(missing()));
    return response.blob();
  }
  const bytes = await inBrowserFiles<ArrayBuffer | undefined>('readonly', (files) => files.get(address));
  if (!bytes) throw missing();
  return new Blob([bytes]);
}
