/**
 * Business dates belong to the company, not to the phone. Dates travel as "YYYY-MM-DD", instants as `Date`.
 * Some phones ignore the time zone when they format a date, so this is tested once; on those, fixed offsets are used.
 */
const FIXED_OFFSETS: Readonly<Record<string, number>> = {
  'Asia/Kolkata': 330,
  'Asia/Calcutta': 330,
  'Asia/Dubai': 240,
  UTC: 0,
};

const MINUTE = 60_000;

interface WallClock {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
}

let tenantZone: string | null = null;
let engineTrusted: boolean | null = null;
const dateFormatters = new Map<string, Intl.DateTimeFormat | null>();
const clockFormatters = new Map<string, Intl.DateTimeFormat | null>();

const cleanZone = (zone?: string | null) => zone?.trim() || null;
const pad = (value: number, width = 2) => String(value).padStart(width, '0');
const isoDate = (year: number, month: number, day: number) => `${pad(year, 4)}-${pad(month)}-${pad(day)}`;
const utcDate = (instant: Date) =>
  isoDate(instant.getUTCFullYear(), instant.getUTCMonth() + 1, instant.getUTCDate());

export function setTenantTimezone(zone?: string | null) {
  tenantZone = cleanZone(zone);
}

export const getTenantTimezone = () => tenantZone;

export function clearTenantTimezone() {
  tenantZone = null;
}

/** The instant's calendar day on this phone. */
export const localDate = (instant: Date) =>
  isoDate(instant.getFullYear(), instant.getMonth() + 1, instant.getDate());

export const deviceToday = () => localDate(new Date());

/** The instant's calendar day in the zone; without a zone, on this phone. */
export function tenantDate(instant: Date, zone?: string | null): string {
  const name = cleanZone(zone);
  if (!name) return localDate(instant);
  if (intlIsTrustworthy()) {
    const formatter = cached(dateFormatters, name, buildFormatter);
    const text = formatter && readParts(formatter, instant);
    if (text) return text;
  }
  const offset = FIXED_OFFSETS[name];
  return offset === undefined ? localDate(instant) : utcDate(new Date(instant.getTime() + offset * MINUTE));
}

/** The instant's calendar day in the company. */
export const companyDay = (instant: string | Date) => tenantDate(new Date(instant), tenantZone);

export const tenantToday = () => companyDay(new Date());
export const localToday = tenantToday;

/** The instant at which the zone's clock shows this date and time. */
export function tenantWallTimeToInstant(date: string, time: string, zone?: string | null): Date {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number);
  const [hour = 0, minute = 0, second = 0] = time.split(':').map((part) => Number.parseInt(part, 10) || 0);
  const onPhone = () => new Date(year, month - 1, day, hour, minute, second);
  const name = cleanZone(zone);
  if (!name) return onPhone();

  const guess = Date.UTC(year, month - 1, day, hour, minute, second);
  const offset = offsetAt(guess, name);
  if (offset === null) return onPhone();
  // The clock may have changed between the guess and the true instant.
  const corrected = offsetAt(guess - offset * MINUTE, name) ?? offset;
  return new Date(guess - corrected * MINUTE);
}

/** The instant at which this day begins in the company, as a filter takes it. */
export const startOfDay = (date: string) => tenantWallTimeToInstant(date, '00:00', tenantZone).toISOString();

/** No screen uses it yet. Minutes since midnight on the zone's clock. */
export function tenantMinutesOfDay(instant: Date, zone?: string | null): number {
  const name = cleanZone(zone);
  const clock = name && wallClockInZone(instant, name);
  return clock ? clock.hour * 60 + clock.minute : instant.getHours() * 60 + instant.getMinutes();
}

/** No screen uses it yet. */
export function tenantTimeOfDay(instant: Date, zone?: string | null): string {
  const minutes = tenantMinutesOfDay(instant, zone);
  return `${pad(Math.floor(minutes / 60))}:${pad(minutes % 60)}`;
}

export function shiftIsoDate(date: string, days: number): string {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number);
  return utcDate(new Date(Date.UTC(year, month - 1, day + days)));
}

export const DAY_MS = 86_400_000;

/** The days from one date to another: whole ones between two "YYYY-MM-DD", negative where `to` comes first. */
export const daysBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / DAY_MS;

/** For numbers and periods that the backend dates in UTC, and not on the company's clock. */
export const utcToday = () => new Date().toISOString().slice(0, 10);

export const utcDaysAgo = (days: number) => shiftIsoDate(utcToday(), -days);

/** Only tests call it. */
export function __resetTimeZoneEngineProbe() {
  engineTrusted = null;
  dateFormatters.clear();
  clockFormatters.clear();
}

function intlIsTrustworthy(): boolean {
  if (engineTrusted === null) {
    const probe = new Date(Date.UTC(2026, 0, 1, 20));
    const reads = (zone: string, expected: string) => {
      const formatter = buildFormatter(zone);
      return formatter !== null && readParts(formatter, probe) === expected;
    };
    engineTrusted = reads('UTC', '2026-01-01') && reads('Asia/Kolkata', '2026-01-02');
  }
  return engineTrusted;
}

function cached(
  cache: Map<string, Intl.DateTimeFormat | null>,
  zone: string,
  build: (zone: string) => Intl.DateTimeFormat | null,
) {
  let formatter = cache.get(zone);
  if (formatter === undefined) {
    formatter = build(zone);
    cache.set(zone, formatter);
  }
  return formatter;
}

function formatterFor(zone: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat | null {
  try {
    return new Intl.DateTimeFormat('en-US', { timeZone: zone, ...options });
  } catch {
    return null;
  }
}

const buildFormatter = (zone: string) =>
  formatterFor(zone, { year: 'numeric', month: '2-digit', day: '2-digit' });

const wallClockFormatter = (zone: string) =>
  formatterFor(zone, {
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
  });

function partsOf(formatter: Intl.DateTimeFormat, instant: Date): Partial<Record<string, string>> {
  return Object.fromEntries(formatter.formatToParts(instant).map(({ type, value }) => [type, value]));
}

function readParts(formatter: Intl.DateTimeFormat, instant: Date): string | null {
  const { year, month, day } = partsOf(formatter, instant);
  return year && month && day
    ? `${year.padStart(4, '0')}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
    : null;
}

function wallClockInZone(instant: Date, zone: string): WallClock | null {
  const formatter = intlIsTrustworthy() ? cached(clockFormatters, zone, wallClockFormatter) : null;
  if (formatter) {
    const parts = partsOf(formatter, instant);
    const read = (part: string) => Number.parseInt(parts[part] ?? '', 10);
    const clock = {
      year: read('year'),
      month: read('month'),
      day: read('day'),
      hour: read('hour') % 24,
      minute: read('minute'),
      second: read('second'),
    };
    if (Object.values(clock).every(Number.isFinite)) return clock;
  }
  const offset = FIXED_OFFSETS[zone];
  if (offset === undefined) return null;
  const shifted = new Date(instant.getTime() + offset * MINUTE);
  return {
    year: shifted.getUTCFullYear(),
    month: shifted.getUTCMonth() + 1,
    day: shifted.getUTCDate(),
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
    second: shifted.getUTCSeconds(),
  };
}

/** Minutes by which the zone's clock is ahead of UTC at this moment. */
function offsetAt(time: number, zone: string): number | null {
  const clock = wallClockInZone(new Date(time), zone);
  if (!clock) return null;
  const shown = Date.UTC(clock.year, clock.month - 1, clock.day, clock.hour, clock.minute, clock.second);
  return Math.round((shown - time) / MINUTE);
}
