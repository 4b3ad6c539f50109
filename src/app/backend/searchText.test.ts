/*
 * Checks cleaned search text against literal results; the cut counts code points, so `a` and 99
 * sofas make 100.
 */
import { cleanSearchText } from './searchText';

test.each([
  ['filter characters', ' (Khan, 5%) ', 'Khan  5'],
  ['control characters', 'so\0fa\n', 'so fa'],
  ['an endless text, between two letters', `a${'🛋'.repeat(9000)}`, `a${'🛋'.repeat(99)}`],
])('a search is cleaned of %s', (_what, typed, cleaned) => expect(cleanSearchText(typed)).toBe(cleaned));
