/*
 * Describes the period that the figures cover, and keeps the last choice in AsyncStorage. A preset
 * is known by its name alone, while a custom period carries its first and last day as ISO dates,
 * which monthChoices makes from whole months. Loading answers a usable period whatever text is
 * stored. The key tells choices apart, and the label is only for show.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { localDate } from '@/app/company/tenantClock';
import { MONTHS } from '@/ui/time/dates';

/** The service works out a preset's days; only "custom" brings its own. */
export interface BusinessPeriod {
  preset: string;
  from?: string;
  to?: string;
  label?: string;
}

export const PERIOD_PRESETS = [
  { preset: 'today', label: 'Today' },
  { preset: 'yesterday', label: 'Yesterday' },
  { preset: 'this_week', label: 'This Week' },
  { preset: 'last_week', label: 'Last Week' },
  { preset: 'this_month', label: 'This Month' },
  { preset: 'last_month', label: 'Last Month' },
  { preset: 'this_year', label: 'This Year' },
] as const;

export const DEFAULT_PERIOD: BusinessPeriod = { preset: 'this_month' };

/** Kept on the phone, also after a sign-out. */
const KEY = 'home.business.period.v1';

const presetOf = (key: string) => PERIOD_PRESETS.find(({ preset }) => preset === key);

export async function loadBusinessPeriod(): Promise<BusinessPeriod> {
  try {
    // With nothing stored the fields are undefined, and the default is answered. A stored "null"
    // makes the destructuring throw, which the catch below covers.
    const { preset, from, to, label } = JSON.parse((await AsyncStorage.getItem(KEY)) || '{}');
    // A custom period that lacks a date goes on to the next line, where "custom" is no preset, and
    // so becomes the default.
    if (preset === 'custom' && from && to) return { preset, from, to, label };
    return presetOf(preset) ? { preset } : DEFAULT_PERIOD;
  } catch {
    return DEFAULT_PERIOD;
  }
}

/**
 * A failed write is swallowed, so callers need not handle a rejection; the choice is then not
 * there at the next load.
 */
export const saveBusinessPeriod = (period: BusinessPeriod) =>
  AsyncStorage.setItem(KEY, JSON.stringify(period)).catch(() => {});

export const periodLabel = ({ preset, label }: BusinessPeriod): string =>
  preset === 'custom' ? label || 'Custom' : (presetOf(preset)?.label ?? 'This Month');

/**
 * The label is left out, so the same days under another label are the same choice.
 */
export const periodKey = ({ preset, from, to }: BusinessPeriod) =>
  preset === 'custom' ? `custom:${from}:${to}` : preset;

const month = (m0: number) => MONTHS[m0]?.slice(0, 3) ?? '?';

/** The present month and those before it. */
export const monthChoices = (now: Date, count = 12) =>
  Array.from({ length: count }, (_, back) => {
    // Day 1 keeps the step back from overflowing: one month before 31 March would be 31 February,
    // which Date turns into a day in March. A negative month runs on into the year before.
    const first = new Date(now.getFullYear(), now.getMonth() - back, 1);
    // Day 0 of the following month is the last day of this one, leap years included.
    const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
    return {
      from: localDate(first),
      to: localDate(last),
      label: `${month(first.getMonth())} ${first.getFullYear()}`,
    };
  });

function parseIsoDate(text: string) {
  const parts = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text);
  return parts ? { y: Number(parts[1]), m0: Number(parts[2]) - 1, d: Number(parts[3]) } : null;
}

/** "Dec 2026", "1–17 Dec", "24 Nov – 7 Dec" */
export function formatWindow(from: string, to: string): string {
  const [a, b] = [parseIsoDate(from), parseIsoDate(to)];
  if (!a || !b) return `${from} – ${to}`;
  const [first, last] = [`${a.d} ${month(a.m0)}`, `${b.d} ${month(b.m0)}`];
  if (a.y !== b.y) return `${first} ${a.y} – ${last} ${b.y}`;
  if (a.m0 !== b.m0) return `${first} – ${last}`;
  // A range is named by its month only when it covers all of it: 1 to 28 February 2028 stays "1–28
  // Feb", since that month has 29 days.
  if (a.d === 1 && b.d === new Date(b.y, b.m0 + 1, 0).getDate()) return `${month(a.m0)} ${a.y}`;
  return a.d === b.d ? first : `${a.d}–${last}`;
}
