/*
 * Runs stored values against the storage with changes that overlap or fail. `numbers` makes a
 * value that holds a queue, `adding` the update that appends one number.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { listOf } from './looseValues';
import { storedValue } from './storedValue';

const numbers = (key: string) => storedValue(key, ({ queue }) => ({ queue: listOf<number>(queue) }));
const adding =
  (number: number) =>
  ({ queue }: { queue: number[] }) => ({ queue: [...queue, number] });

test('changes asked for at once all count, and replace a value that is no JSON', async () => {
  await AsyncStorage.setItem('at once', '{broken');
  const value = numbers('at once');
  await Promise.all([1, 2, 3].map((number) => value.change(adding(number))));
  expect(await numbers('at once').read()).toEqual({ queue: [1, 2, 3] });
});

test.each(['getItem', 'setItem'] as const)('a failed %s throws and loses nothing', async (step) => {
  const value = numbers(step);
  await value.change(adding(1));
  const heard = jest.fn();
  value.subscribe(heard);
  jest.spyOn(AsyncStorage, step).mockRejectedValueOnce(new Error('Disk full'));
  await expect(value.change(adding(2))).rejects.toThrow('Disk full');
  await value.change(adding(3));
  // One call only: the failed change throws before listeners are told, and the next reads the
  // stored [1] afresh, so 2 is missing and 3 follows 1.
  expect(heard.mock.calls).toEqual([[{ queue: [1, 3] }]]);
});
