import { type SignedInCode, signedInParts } from './signedInParts';

/** A phone has all the code with it, and reads only what it runs. */
export const useSignedInCode = (): SignedInCode => ({ parts: signedInParts });
