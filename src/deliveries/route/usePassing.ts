import { useEffect, useState } from 'react';

/** A text that goes by itself so many milliseconds after it was last shown. */
export function usePassing(ms: number) {
  const [shown, setShown] = useState<{ text: string }>();
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(() => setShown(undefined), ms);
    return () => clearTimeout(timer);
  }, [shown, ms]);
  return [shown?.text, (text: string) => setShown({ text })] as const;
}
