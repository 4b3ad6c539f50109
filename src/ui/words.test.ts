/*
 * Checks how keys, counts, names and searches are put into words or matched, mostly with tables
 * that include letters beyond plain English.
 */
import { bulleted, counted, dotted, getInitials, keyAsPhrase, keyInWords, occursIn } from './words';

test.each([
  ['loan_received', 'Loan Received', 'Loan received'],
  ['walk-in', 'Walk-In', 'Walk-in'],
  ['manager’s_fee', 'Manager’s Fee', 'Manager’s fee'],
  ['école_VAT', 'École VAT', 'École VAT'],
  ['', '', ''],
])('the key "%s" is put into words', (key, title, phrase) => {
  // An apostrophe does not start a word, so the s in "Manager’s" stays small.
  expect([keyInWords(key), keyAsPhrase(key)]).toEqual([title, phrase]);
});

test('only one of something is singular', () => {
  expect([0, 0.5, 1, 2].map((count) => counted(count, 'day'))).toEqual([
    '0 days',
    '0.5 days',
    '1 day',
    '2 days',
  ]);
});

// '𠮷' takes two UTF-16 units, so taking the first unit alone would cut it in half.
test('initials are the first letters of two words', () => {
  expect(['anna maria lopez', 'x', ' ravi  kumar', '𠮷田\tken'].map((name) => getInitials(name))).toEqual([
    'AM',
    'X',
    'RK',
    '𠮷K',
  ]);
});

test.each([
  ['inv-٠٠١٢', 'INV-0012'],
  ['0012', 'INV-۰۰۱۲'],
  ['050 123 4567', '+971 50 1234567'],
  ['+971 50-1234567', '٠٥٠ ١٢٣ ٤٥٦٧'],
])('a search for %s finds %s', (typed, stored) => expect(occursIn(typed, null, stored)).toBe(true));

// The digits 1234567 do occur in the stored number; the letters before them must keep the text
// from counting as a phone number.
test.each([
  ['052 123 4567', '+971 50 1234567'],
  ['50 5', '+971 50 1234567'],
  ['INV 1234567', '+971 50 1234567'],
])('a search for %s does not find %s', (typed, stored) => expect(occursIn(typed, stored)).toBe(false));

test('a name in Arabic or Hebrew leaves the numbers beside it in their order', () => {
  expect(bulleted('+971 50 272 4172', 'دبي', 'Dubai')).toBe('+971 50 272 4172 • \u200Eدبي\u200E • Dubai');
  expect(dotted('שרה', 5, 'ﺩﺑﻲ')).toBe('\u200Eשרה\u200E · 5 · \u200Eﺩﺑﻲ\u200E');
});
