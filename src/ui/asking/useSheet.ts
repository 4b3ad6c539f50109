import { useState } from 'react';
import { newId } from '@/app/backend/ids';

export interface OpenSheet<Subject> {
  /** A new id each time the sheet is opened. Use it as the sheet's `key`, so that nothing is left from the last time. */
  id: string;
  subject: Subject;
  /** Closes the sheet, unless it has been closed and opened again meanwhile. */
  close: () => void;
}

/**
 * The state of a sheet that is opened for something, such as a row to edit or a picked file. A late answer can't close a sheet that was
 * opened since.
 */
export function useSheet<Subject>() {
  const [sheet, setSheet] = useState<OpenSheet<Subject> | null>(null);
  function open(subject: Subject) {
    const id = newId();
    setSheet({ id, subject, close: () => setSheet((shown) => (shown?.id === id ? null : shown)) });
  }
  return [sheet, open] as const;
}
