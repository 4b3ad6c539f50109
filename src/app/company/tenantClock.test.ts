import {
  __resetTimeZoneEngineProbe,
  clearTenantTimezone,
  deviceToday,
  getTenantTimezone,
  localDate,
  setTenantTimezone,
  shiftIsoDate,
  tenantDate,
  tenantMinutesOfDay,
  tenantTimeOfDay,
  tenantToday,
  tenantWallTimeToInstant,
} from './tenantClock';

const evening = new Date('2026-01-01T20:00:00Z');

afterEach(() => {
  jest.restoreAllMocks();
  __resetTimeZoneEngineProbe();
  clearTenantTimezone();
});

/** A phone whose engine formats every zone as UTC. */
function breakTimeZones() {
  const real = Intl.DateTimeFormat;
  jest
    .spyOn(Intl, 'DateTimeFormat')
    .mockImplementation((locale, options) => new real(locale, { ...options, timeZone: 'UTC' }));
  __resetTimeZoneEngineProbe();
}

describe.each([
  ['a sound engine', () => {}],
  ['an engine that ignores time zones', breakTimeZones],
])('the company clock on %s', (_name, arrange) => {
  beforeEach(arrange);

  test.each([
    ['UTC', '2026-01-01', '20:00'],
    ['Asia/Kolkata', '2026-01-02', '01:30'],
    ['Asia/Dubai', '2026-01-02', '00:00'],
  ])('reads an instant in %s', (zone, date, time) => {
    expect(tenantDate(evening, zone)).toBe(date);
    expect(tenantTimeOfDay(evening, zone)).toBe(time);
  });

  test.each([
    ['2026-01-02', '00:00', 'Asia/Kolkata', '2026-01-01T18:30:00.000Z'],
    ['2026-03-15', '09:05', 'Asia/Dubai', '2026-03-15T05:05:00.000Z'],
    ['2026-03-15', '9', 'UTC', '2026-03-15T09:00:00.000Z'],
  ])('finds the instant of %s %s in %s', (date, time, zone, instant) => {
    expect(tenantWallTimeToInstant(date, time, zone).toISOString()).toBe(instant);
  });
});

test('wall times around a clock change', () => {
  const instantIn = (date: string, time: string) =>
    tenantWallTimeToInstant(date, time, 'Europe/Berlin').toISOString();
  expect(instantIn('2026-03-29', '01:30')).toBe('2026-03-29T00:30:00.000Z');
  expect(instantIn('2026-03-29', '03:30')).toBe('2026-03-29T01:30:00.000Z');
});

test('an unknown zone counts as the phone’s own, and is tried once', () => {
  const formatter = jest.spyOn(Intl, 'DateTimeFormat');
  expect(tenantDate(evening, 'Mars/Olympus')).toBe(localDate(evening));
  const tries = formatter.mock.calls.length;
  expect(tenantDate(evening, 'Mars/Olympus')).toBe(localDate(evening));
  expect(formatter.mock.calls.length).toBe(tries);
  expect(tenantMinutesOfDay(evening, 'Mars/Olympus')).toBe(evening.getHours() * 60 + evening.getMinutes());
});

test('the stored zone is trimmed, and blank means none', () => {
  setTenantTimezone(' Asia/Dubai ');
  expect(getTenantTimezone()).toBe('Asia/Dubai');
  setTenantTimezone('  ');
  expect(getTenantTimezone()).toBeNull();
  expect(tenantToday()).toBe(deviceToday());
});

test.each([
  ['2026-03-01', -1, '2026-02-28'],
  ['2024-02-28', 1, '2024-02-29'],
  ['2026-12-31', 1, '2027-01-01'],
])('%s shifted by %i days is %s', (date, days, expected) => {
  expect(shiftIsoDate(date, days)).toBe(expected);
});
