import { readMinutes } from './minutes';

test.each([
  [' ', null, false],
  ['7.5', 8, false],
  ['-5', null, true],
  ['15m', null, true],
])('"%s" minutes', (text, minutes, refused) => {
  const read = readMinutes(text);
  expect([read.minutes, !!read.problem]).toEqual([minutes, refused]);
});
