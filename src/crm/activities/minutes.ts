import { checkTypedNumber } from '@/ui/fields/typedNumber';

/** Typed minutes, rounded to whole ones; null while the field is empty. */
export function readMinutes(text: string): { minutes: number | null; problem: string | false } {
  const { value, error } = checkTypedNumber(text, { max: 1_000_000 });
  return {
    minutes: value === null ? null : Math.round(value),
    problem: !!error && 'Duration must be a number of minutes.',
  };
}
