import { newId } from '@/app/backend/ids';

// Kept files are stored by name and not by path, because an update of the app can move its folder.
const SCHEME = 'kept:';

export const isKept = (address: string) => /^kept:[\w-]+\.\w+$/.test(address);

export const keptName = (address: string) => address.slice(SCHEME.length);

/** A name with the extension of the file's kind, from which an upload takes its type. */
export const newKeptAddress = (extension = 'jpg') => `${SCHEME}${newId()}.${extension.toLowerCase()}`;

/** "png" for "image/png", also at the start of a data address. */
export const extensionForType = (type: string) => type.match(/^(?:data:)?image\/(\w+)/)?.[1];
