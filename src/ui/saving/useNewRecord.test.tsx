import { act, renderHook } from '@testing-library/react-native';
import { AlreadyRecorded } from '@/app/backend/writing/insertFromForm';
import { showAlert } from '../asking/alerts';
import { useNewRecord } from './useNewRecord';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('../asking/alerts');

const told = () => jest.mocked(showAlert).mock.calls.map(([title]) => title);
const lost = () => Promise.reject(new TypeError('Network request failed'));

function aForm() {
  jest.spyOn(console, 'error').mockImplementation();
  jest.mocked(showAlert).mockClear();
  const ids: string[] = [];
  const { result } = renderHook(() => useNewRecord({ listedIn: 'the leads', leave: () => {} }));
  const save = (what: string, write: () => Promise<unknown>) =>
    act(() =>
      result.current.record({
        what,
        write(id) {
          ids.push(id);
          return write();
        },
        saved: () => showAlert('Saved'),
      }),
    );
  return { save, ids, form: result };
}

test('an id outlives a save in doubt, and ends with the confirmed one', async () => {
  const { save, ids, form } = aForm();
  await save('the lead “Noor”', lost);
  expect(form.current.doubt).toContain('not known whether the lead “Noor” was recorded');
  await save('the lead “Noor”', async () => {});
  await save('the lead “Lina”', async () => {});
  expect(told()).toEqual(['Not Confirmed', 'Saved', 'Saved']);
  expect([ids[0] === ids[1], ids[1] === ids[2], form.current.doubt]).toEqual([true, false, null]);
});

test('a record that was typed over, and never arrived, is not forgotten', async () => {
  const { save, form } = aForm();
  await save('the lead “Noor”', lost);
  await save('the lead “Lina”', lost);
  expect(form.current.doubt).toContain('whether the lead “Noor” or the lead “Lina” was recorded');
  await save('the lead “Lina”', async () => {});
  expect(jest.mocked(showAlert).mock.lastCall).toEqual([
    'Not Recorded',
    'Your earlier try did not arrive: the lead “Noor”.',
  ]);
});

test('a refusal keeps the id; an earlier try that was recorded ends it', async () => {
  const { save, ids } = aForm();
  await save('the lead', () => Promise.reject(Object.assign(new Error('Too long'), { code: '22001' })));
  await save('the lead', () => Promise.reject(new AlreadyRecorded()));
  await save('the lead', async () => {});
  expect(told()).toEqual(['Error', 'Already Recorded', 'Saved']);
  expect([ids[0] === ids[1], ids[1] === ids[2]]).toEqual([true, false]);
});
