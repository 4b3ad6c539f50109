import { useState } from 'react';
import { newId } from '@/app/backend/ids';

/**
 * One opening of a sheet, with an id of its own. Its `close` closes that opening only: the late answer of a save leaves the
 * sheet alone that was opened since.
 */
export function useSheet<Subject>() {
  const [opening, setOpening] = useState<{ id: string; subject: Subject } | null>(null);
  const sheet = opening && { ...opening, close: () => setOpening((now) => (now === opening ? null : now)) };
  return [sheet, (subject: Subject) => setOpening({ id: newId(), subject })] as const;
}
