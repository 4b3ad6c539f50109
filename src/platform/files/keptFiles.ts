import { fileAt } from './fileAt';
import { extensionForType, newKeptAddress } from './keptAddress';

/**
 * Copies a picture to a folder of the app, where it outlives a restart and an emptied cache. Takes a file's address or a data
 * address. The answer is an address to store: `readFile`, the uploads and `deleteFile` take it, an `Image` does not. Throws
 * when the picture is empty.
 */
export async function keepFile(source: string): Promise<string> {
  const isData = source.startsWith('data:');
  const address = newKeptAddress(isData ? extensionForType(source) : source.match(/\.(\w+)$/)?.[1]);
  const kept = fileAt(address);
  kept.parentDirectory.create({ idempotent: true, intermediates: true });
  if (isData) {
    kept.create();
    kept.write(source.slice(source.indexOf(',') + 1), { encoding: 'base64' });
  } else await fileAt(source).copy(kept);
  if (kept.size) return address;
  kept.delete();
  throw new Error('The picture is empty');
}

export const fileExists = async (address: string): Promise<boolean> => fileAt(address).exists;
