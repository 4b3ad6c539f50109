/*
 * Pins down which scanned texts count as a capture link and what is read from them.
 */
import { readCaptureLink } from './captureLink';

// toEqual ignores undefined properties, so {} also matches an answer whose session and company are
// both undefined.
test.each([
  ['vorka://capture?company=c&session=a%2Fb&session=x', { session: 'a/b', company: 'c' }],
  ['vorka://capture?mysession=a&session=', {}],
  ['vorka://capture?session=%E0%A4%A', {}],
  ['VORKA://capture?session=a', null],
  [' vorka://capture?session=a', null],
])('%s is read as %j', (text, link) => expect(readCaptureLink(text)).toEqual(link));
