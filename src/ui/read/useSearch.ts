import { useDebounced } from '../useDebounced';
import type { Question } from './readAgain';
import { useLastAnswer } from './useLastAnswer';
import { useRead } from './useRead';

interface SearchOptions<Option> {
  /** What is searched, without the text: `['customers', companyId]`. */
  question: Question;
  text: string;
  /** Throws when it fails. */
  search: (text: string) => Promise<Option[]>;
  /** How many milliseconds the text must rest. An empty one is asked at once: these are the first options. */
  pause?: number;
  /** A shorter text asks nothing and finds nothing. */
  minLength?: number;
  /** False while the picker is closed. */
  enabled?: boolean;
  /** The words before a failure in the log. */
  logAs?: string;
}

export interface Search<Option> {
  /** The answer to the text; while `searching` and after a failure, the last answer that came. */
  found: readonly Option[];
  /** From the keystroke until the answer or the failure. */
  searching: boolean;
  /** What the search for this text failed with, else null. */
  error: unknown;
  retry: () => void;
}

const NOTHING: readonly never[] = [];

/**
 * Search as you type. An answer to an earlier text that comes late is dropped.
 *
 *     const { found } = useSearch({ question: ['customers', companyId], text, minLength: 2, search: findCustomers });
 */
export function useSearch<Option>({
  question,
  text,
  search,
  pause = 300,
  minLength = 0,
  enabled = true,
  logAs,
}: SearchOptions<Option>): Search<Option> {
  const longEnough = text.length >= minLength;
  const wanted = enabled && longEnough;
  const typing = useDebounced(text, pause) !== text && text !== '';
  const { data, error, reading, retry } = useRead({
    question: [...question, text],
    read: () => search(text),
    enabled: wanted && !typing,
    fresh: true,
    staleTime: 0,
    logAs,
  });
  const found = useLastAnswer(data, [...question, longEnough]) ?? NOTHING;
  const searching = wanted && (typing || reading);
  return { found, searching, error: wanted && !searching ? error : null, retry };
}
