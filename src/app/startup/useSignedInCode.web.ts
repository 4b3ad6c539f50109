import { useEffect, useState } from 'react';
import type { SignedInCode } from './signedInParts';

/**
 * A browser reads a whole script before it runs any of it, so the screens come in one of their own, while the session is
 * checked or the password typed. Whatever the start imports from them is drawn back into the first script, with all it needs.
 */
export function useSignedInCode(): SignedInCode {
  const [code, setCode] = useState<SignedInCode>({});
  useEffect(function fetchCode() {
    const retry = () => {
      setCode({});
      fetchCode();
    };
    import('./signedInParts').then(
      ({ signedInParts }) => setCode({ parts: signedInParts }),
      () => setCode({ retry }),
    );
  }, []);
  return code;
}
