import { useEffect, useState } from 'react';
import type { SignedInCode } from './signedInParts';

const NEXT_TRY_AFTER = 4_000;

/**
 * Fetches the code of the signed-in app in a second script, while the session is checked or the password typed: a browser reads a
 * whole script before it runs any of it. A start-up file that imports a subsystem would move that subsystem into the first script.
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
    // Waits until the first screen is drawn, in browsers that can tell.
    if (typeof requestIdleCallback === 'function') requestIdleCallback(fetchCode, { timeout: 500 });
    else fetchCode();
    return () => clearTimeout(nextTry);
  }, []);
  return code;
}
