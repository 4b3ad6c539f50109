import { useRef, useState } from 'react';

/** What the sums over a list are worked out for, such as the company and the dates. */
type Question = readonly unknown[];

/**
 * The sums over a list. While newer ones are read, and when that fails, the last ones stay; those of another question are
 * marked as outdated and don't outlive a failure.
 */
export function useFigures<Figures>(what: string, question: Question, read: () => Promise<Figures>) {
  const key = JSON.stringify(question);
  const [held, setHeld] = useState<{ key: string; figures: Figures } | null>(null);
  const latest = useRef(0);

  const reload = async () => {
    latest.current += 1;
    const mine = latest.current;
    try {
      const figures = await read();
      if (mine === latest.current) setHeld({ key, figures });
    } catch (error) {
      console.error(`Error loading ${what}:`, error);
      if (mine === latest.current) setHeld((last) => (last?.key === key ? last : null));
    }
  };
  return { figures: held?.figures ?? null, outdated: held !== null && held.key !== key, reload };
}
