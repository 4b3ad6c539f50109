import { File } from 'expo-file-system';

/** The whole content of a file on the phone, such as a photo just taken. */
export const readFile = (address: string): Promise<Uint8Array<ArrayBuffer>> => new File(address).bytes();
