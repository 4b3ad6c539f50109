import { newId } from '@/app/backend/ids';
import { storedValue } from '@/app/waiting/storedValue';
import type { PunchEntry, PunchType } from './shiftRules';

const SAME_PUNCH_FOR = 5 * 60_000;

interface Try {
  id: string;
  userId: string;
  type: PunchType;
  day: string;
  /** When it was last pressed, in milliseconds. */
  at: number;
}

/** A punch whose worker was never told of it may have landed all the same, also when the app was ended meanwhile. */
const unfinished = storedValue('unfinished-punch', ({ last }) => ({ last: (last ?? null) as Try | null }));

// A phone that can't keep the try can still punch.
const keep = (last: Try | null) => unfinished.change(() => ({ last })).catch(() => {});

/**
 * The id for a press: that of the unfinished try where it is the same punch again. Once a try has stood in the day's list
 * for a while, a further press is another punch.
 */
export async function idForPress(press: Omit<Try, 'id' | 'at'>, listed: PunchEntry[]): Promise<string> {
  const { last } = await unfinished.read().catch(() => ({ last: null }));
  const now = Date.now();
  const isUnseen = last?.day === press.day && !listed.some(({ id }) => id === last.id);
  const isSame =
    last?.userId === press.userId &&
    last.type === press.type &&
    (isUnseen || now - last.at <= SAME_PUNCH_FOR);
  const id = isSame ? last.id : newId();
  await keep({ ...press, id, at: now });
  return id;
}

export const finishPunch = () => keep(null);
