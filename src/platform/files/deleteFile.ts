import { fileAt } from './fileAt';

/** Tidies a file away, kept or not. Never fails: the work that it served is done. */
export async function deleteFile(address: string): Promise<void> {
  try {
    const file = fileAt(address);
    if (file.exists) file.delete();
  } catch (error) {
    console.warn('Could not delete a file:', error);
  }
}
