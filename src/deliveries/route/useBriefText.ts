import { useEffect, useState } from 'react';

/** A text that disappears by itself `ms` milliseconds after it was set. */
export function useBriefText(ms: number) {
  const [shown, setShown] = useState<{ text: string }>();
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(() => setShown(undefined), ms);
    return () => clearTimeout(timer);
  }, [shown, ms]);
  return [shown?.text, (text: string) => setShown({ text })] as const;
}
