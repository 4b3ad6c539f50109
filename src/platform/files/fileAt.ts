import { File, Paths } from 'expo-file-system';
import { isKept, keptName } from './keptAddress';

/** The phone's file behind an address, kept or not. */
export const fileAt = (address: string): File =>
  isKept(address) ? new File(Paths.document, 'kept', keptName(address)) : new File(address);
