import { inBrowserFiles, readBlob } from './browserFiles';
import { extensionForType, isKept, newKeptAddress } from './keptAddress';
import type * as Native from './keptFiles';

export const keepFile: typeof Native.keepFile = async (source) => {
  const blob = await readBlob(source);
  if (!blob.size) throw new Error('The picture is empty');
  const address = newKeptAddress(extensionForType(blob.type));
  // Stores the bytes and not the blob, which only refers to the file on the disk.
  const bytes = await blob.arrayBuffer();
  await inBrowserFiles('readwrite', (files) => files.put(bytes, address));
  return address;
};

export const fileExists: typeof Native.fileExists = async (address) => {
  if (isKept(address)) return (await inBrowserFiles('readonly', (files) => files.count(address))) > 0;
  return readBlob(address).then(
    () => true,
    () => false,
  );
};
