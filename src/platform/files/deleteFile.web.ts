/*
 * Deletes a kept file from the browser's store, or releases a blob address; a failure in the store
 * is only logged.
 */
import { inBrowserFiles } from './browserFiles';
import type * as Native from './deleteFile';
import { isKept } from './keptAddress';

export const deleteFile: typeof Native.deleteFile = async (address) => {
  if (!isKept(address)) return URL.revokeObjectURL(address);
  await inBrowserFiles('readwrite', (files) => files.delete(address)).catch((error) =>
    console.warn('Could not delete a file:', error),
  );
};
