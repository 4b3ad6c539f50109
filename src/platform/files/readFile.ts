import { fileAt } from './fileAt';

/** The whole content of a file on the phone, such as a photo just taken or one that was kept. */
export const readFile = (address: string): Promise<Uint8Array<ArrayBuffer>> => fileAt(address).bytes();
