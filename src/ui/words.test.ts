import { counted, getInitials, keyAsPhrase, keyInWords, occursIn } from './words';

test.each([
  ['loan_received', 'Loan Received', 'Loan received'],
  ['walk-in', 'Walk-In', 'Walk-in'],
  ['manager’s_fee', 'Manager’s Fee', 'Manager’s fee'],
  ['école_VAT', 'École VAT', 'École VAT'],
  ['', '', ''],
])('the key "%s" is put into words', (key, title, phrase) => {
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
])('a search for %s finds %s', (typed, stored) => expect(occursIn(typed, null, stored)).toBe(true));
