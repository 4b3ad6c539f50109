import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';
import { getCurrentUserId } from '@/app/backend/client';
import { commitOrFind } from '@/app/backend/commit/commit';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { showAlert } from '../asking/alerts';
import { useNewRecord } from './useNewRecord';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: jest.fn(() => 'sara') }));
jest.mock('@/app/backend/commit/commit');
jest.mock('../asking/alerts');

const told = () => jest.mocked(showAlert).mock.calls.map(([title]) => title);
const lost = () => Promise.reject(new TypeError('Network request failed'));

/** Whether the entry that got no answer was recorded. */
const isRecorded = (isEarlier: boolean) =>
  jest.mocked(commitOrFind).mockResolvedValue({ answers: [], writes: [], isEarlier });

beforeEach(async () => {
  isRecorded(false);
  await AsyncStorage.clear();
});

function aForm() {
  jest.spyOn(console, 'error').mockImplementation();
  jest.mocked(showAlert).mockClear();
  const ids: string[] = [];
  const { result } = renderHook(useNewRecord);
  const save = (what: string, write: () => Promise<unknown>, saved = () => showAlert('Saved')) =>
    act(() =>
      result.current
        .record({
          what,
          write(id) {
            ids.push(id);
            return write();
          },
          saved,
        })
        .catch((error) => showAlert(error.message)),
    );
  return { save, ids };
}

test('an id outlives failures, and ends with the confirmed save, whatever the form does after it', async () => {
  const { save, ids } = aForm();
  await save('the lead “Noor”', lost);
  await save('the lead “Noor”', () =>
    Promise.reject(Object.assign(new Error('Too long'), { code: '22001' })),
  );
  const broken = () => {
    throw new Error('The list is gone');
  };
  await save('the lead “Noor”', async () => {}, broken);
  await save('the lead “Lina”', async () => {});
  expect(told()).toEqual(['No Answer', 'Error', 'The list is gone', 'Saved']);
  expect(new Set(ids).size).toBe(2);
  expect(ids[2]).toBe(ids[0]);
});

test.each([
  ['Cancel', ['No Answer'], 'the same id'],
  ['Record', ['No Answer', 'Saved'], 'another id'],
  ['Correct', ['No Answer', 'Saved'], 'the same id'],
])('over an earlier record that stands its user decides: %s', async (answer, alerts, next) => {
  const { save, ids } = aForm();
  const allowCorrection = jest.fn();
  await save('the lead “Nor”', lost);
  jest.mocked(showAlert).mockImplementation((title, _, buttons) => {
    if (title === 'Already Recorded') buttons?.find(({ text }) => text === answer)?.onPress?.();
  });
  const isAsked = () => ids.length === 2;
  await save('the lead “Noor”', async () => {
    if (isAsked()) throw new AlreadyRecorded(undefined, allowCorrection);
  });
  expect(jest.mocked(showAlert).mock.calls[1]?.[1]).toBe(
    'The lead “Nor” was recorded. Do you want to correct it to the lead “Noor”, or record that as well?',
  );
  expect(told().filter((title) => title !== 'Already Recorded')).toEqual(alerts);
  expect(allowCorrection).toHaveBeenCalledTimes(answer === 'Correct' ? 1 : 0);
  await save('the lead “Noor”', lost);
  expect(ids[2] === ids[1] ? 'the same id' : 'another id').toBe(next);
});

test('who left the form without an answer and enters the same again means the same record, and another user does not', async () => {
  const [first, second, third, fourth] = [aForm(), aForm(), aForm(), aForm()];
  await first.save('the lead “Zoe”', lost);
  await second.save('the lead “Zoe”', lost);
  jest.mocked(getCurrentUserId).mockReturnValue('omar');
  await third.save('the lead “Zoe”', async () => {});
  await fourth.save('the lead “Zoe”', lost);
  expect(second.ids).toEqual(first.ids);
  expect(new Set([first, third, fourth].flatMap(({ ids }) => ids)).size).toBe(3);
});

const answering = (answer: string) =>
  jest
    .mocked(showAlert)
    .mockImplementation((_title, _message, buttons) =>
      buttons?.find(({ text }) => text === answer)?.onPress?.(),
    );

test.each([
  ['The Same', 'the same id'],
  ['Another', 'another id'],
  ['Cancel', 'none'],
])('an entry that was recorded unheard and is entered again in another form: %s', async (answer, next) => {
  jest.mocked(getCurrentUserId).mockReturnValue('sara');
  const [first, second] = [aForm(), aForm()];
  await first.save('the payment of AED 20.00', lost);
  isRecorded(true);
  answering(answer);
  await second.save('the payment of AED 20.00', async () => {});
  const [id] = second.ids;
  expect(!id ? 'none' : id === first.ids[0] ? 'the same id' : 'another id').toBe(next);
});

test('of two entries without an answer the one that was recorded is named', async () => {
  const { save } = aForm();
  answering('Cancel');
  let isOnline = false;
  const recorded = () => (isOnline ? Promise.resolve() : lost());
  const refused = () => (isOnline ? Promise.reject(new AlreadyRecorded()) : lost());
  await save('the lead “Noor”', recorded);
  await save('the lead “Lina”', refused);
  isOnline = true;
  await save('the lead “Lina”', refused);
  expect(jest.mocked(showAlert).mock.lastCall?.[1]).toBe(
    'The lead “Noor” was recorded. Do you want to record the lead “Lina” as well?',
  );
});
