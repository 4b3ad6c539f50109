import { useState } from 'react';
import { newId } from '@/app/backend/ids';

export interface OpenSheet<Subject> {
  /** Tells this opening from the next: the sheet's `key`. */
  id: string;
  subject: Subject;
  /** Closes this opening, and never a later one. */
  close: () => void;
}

/** A sheet, opened for a row to edit, for a picked file, or for nothing yet. A late answer leaves the one alone that was opened since. */
export function useSheet<Subject>() {
  const [sheet, setSheet] = useState<OpenSheet<Subject> | null>(null);
  function open(subject: Subject) {
    const id = newId();
    setSheet({ id, subject, close: () => setSheet((shown) => (shown?.id === id ? null : shown)) });
  }
  return [sheet, open] as const;
}
