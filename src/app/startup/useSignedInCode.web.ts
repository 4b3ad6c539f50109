import { useEffect, useState } from 'react';
import type { SignedInCode } from './signedInParts';

const NEXT_TRY_AFTER = 4_000;

/**
 * A browser reads a whole script before it runs any of it, so the screens come in one of their own, while the session is
 * checked or the password typed. Whatever the start imports from them is drawn back into the first script, with all it needs.
 */
export function useSignedInCode(): SignedInCode {
  const [code, setCode] = useState<SignedInCode>({});
  useEffect(() => {
    let nextTry: ReturnType<typeof setTimeout> | undefined;
    function fetchCode() {
      clearTimeout(nextTry);
      import('./signedInParts').then(
        ({ signedInParts }) => setCode({ parts: signedInParts }),
        () => {
          setCode({ retry: fetchCode });
          clearTimeout(nextTry);
          nextTry = setTimeout(fetchCode, NEXT_TRY_AFTER);
        },
      );
    }
    // The start goes first. Not every browser tells when it has nothing to do.
    if (typeof requestIdleCallback === 'function') requestIdleCallback(fetchCode, { timeout: 500 });
    else fetchCode();
    return () => clearTimeout(nextTry);
  }, []);
  return code;
}
