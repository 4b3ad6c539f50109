let digits: number | undefined;

/**
 * The present time for a row's `updated_at`, as no other change has it: where a phone's clock ends, digits follow that it draws.
 * By it a change is known again whose answer got lost.
 */
export function changeTime(): string {
  digits = ((digits ?? Math.floor(Math.random() * 1000)) + 1) % 1000;
  return new Date().toISOString().replace('Z', `${String(digits).padStart(3, '0')}Z`);
}

/** Whether the row was last changed at that time, which the backend may write in another way. */
export const isChangedAt = (row: { updated_at?: string | null }, time?: string | null) =>
  microseconds(row.updated_at) === microseconds(time);

function microseconds(time?: string | null): number | null {
  if (!time) return null;
  const [, beyondClock = ''] = /\.\d{3}(\d+)/.exec(time) ?? [];
  return Date.parse(time) * 1000 + Number(beyondClock.padEnd(3, '0'));
}

/** When this phone changed a row without hearing of it yet. */
const unheard = new Map<string, string[]>();

/**
 * The time for a change that its user may send again: until it is confirmed, `isOwnChange` knows the row as left by this phone, and
 * not by a colleague.
 */
export function ownChangeTime(rowId: string): string {
  const time = changeTime();
  unheard.set(rowId, [time, ...(unheard.get(rowId) ?? [])]);
  return time;
}

export const isOwnChange = (row: { id: string; updated_at?: string | null }) =>
  !!unheard.get(row.id)?.some((time) => isChangedAt(row, time));

export const confirmOwnChange = (rowId: string) => void unheard.delete(rowId);
