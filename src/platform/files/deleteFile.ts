import { fileAt } from './fileAt';

/** Deletes a file, in the cache or kept by `keepFile`. Never fails, since whoever calls it has finished its work. */
export async function deleteFile(address: string): Promise<void> {
  try {
    const file = fileAt(address);
    if (file.exists) file.delete();
  } catch (error) {
    console.warn('Could not delete a file:', error);
  }
}
