import { useEffect, useRef, useState } from 'react';

interface SearchState<Option> {
  found: Option[];
  searching: boolean;
  failed: boolean;
}

/** Looks for options a moment after the picker opens and after each change of the text; only the latest answer counts. */
export function useOptionSearch<Option>(
  open: boolean,
  text: string,
  search: (text: string) => Promise<Option[]>,
  what: string,
) {
  const [state, setState] = useState<SearchState<Option>>({ found: [], searching: false, failed: false });
  const [tries, setTries] = useState(0);
  const latest = useRef(search);
  latest.current = search;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another try repeats the search.
  useEffect(() => {
    if (!open) return;
    let current = true;
    setState((before) => ({ ...before, searching: true, failed: false }));
    const timer = setTimeout(async () => {
      try {
        const found = await latest.current(text);
        if (current) setState({ found, searching: false, failed: false });
      } catch (error) {
        console.warn(`${what} search failed:`, error);
        if (current) setState((before) => ({ ...before, searching: false, failed: true }));
      }
    }, 300);
    return () => {
      current = false;
      clearTimeout(timer);
    };
  }, [open, text, what, tries]);
  return { ...state, retry: () => setTries((count) => count + 1) };
}
