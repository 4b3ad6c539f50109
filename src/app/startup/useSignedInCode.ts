import { type SignedInCode, signedInParts } from './signedInParts';

/** On a phone the code of the signed-in app is there from the start. */
export const useSignedInCode = (): SignedInCode => ({ parts: signedInParts });
