/*
 * Checks both sides of `toMission`: an answer without any field of a mission throws, even an empty
 * list or a text, while a single known field is enough for the rest to be filled in.
 */
import type { Mission } from './assistantRecords';
import { toMission } from './mission';

test.each([null, {}, [], 'ok', { error: 'busy' }])('%j is a failure, not an empty queue', (answer) => {
  expect(() => toMission(answer as Mission)).toThrow('did not answer');
});

test('what a mission leaves out reads as empty', () => {
  expect(toMission({ work_items: [{ why: ['', 'Late'] }, {}] } as Mission)).toMatchObject({
    work_items: [
      { title: '', why: ['Late'] },
      { title: '', why: [] },
    ],
    capability_groups: [],
    counts: { work: 0, not_executable: 0 },
  });
});
