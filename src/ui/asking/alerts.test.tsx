/*
 * Plays the phone's part for alerts: a spy records what would be shown, and the tests press its
 * buttons by calling their handlers. The queue and the time of the last answer outlive a single
 * test, so the tests answer what they leave open, and the clock moves on between them.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Alert, type AlertButton, AppState } from 'react-native';
import { afterLateTaps, confirm, showAlert, withdrawQuestions } from './alerts';
import { setAskingScreen } from './askingScreen';
import { ChoiceSheetHost, choose } from './ChoiceSheet';

const shown = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
/**
 * Keeps the listener for the app's return, so that a test can call it.
 */
const returns = jest.spyOn(AppState, 'addEventListener');
const titles = () => shown.mock.calls.map(([title]) => title);
/**
 * The first argument counts the alerts shown since the last `mockClear`, from 0. Where there is no
 * such alert or button, nothing happens.
 */
const press = (call: number, text: string) =>
  shown.mock.calls[call]?.[2]?.find((button: AlertButton) => button.text === text)?.onPress?.();

jest.useFakeTimers();
beforeEach(() => {
  // Longer than the 600 ms for which late taps are waited for, so an answer in one test delays no
  // question in the next.
  jest.advanceTimersByTime(1000);
  shown.mockClear();
});

test('alerts wait for each other, and a button runs once', () => {
  const deleted = jest.fn();
  showAlert('Delete?', undefined, [{ text: 'Cancel' }, { text: 'Delete', onPress: deleted }]);
  showAlert('Saved');
  expect(titles()).toEqual(['Delete?']);
  press(0, 'Delete');
  press(0, 'Delete');
  expect(deleted).toHaveBeenCalledTimes(1);
  // "Saved" follows at once, with no timer run; the question from `confirm` further down has to
  // wait.
  expect(titles()).toEqual(['Delete?', 'Saved']);
  press(1, 'OK');
  showAlert('Next');
  expect(titles()).toHaveLength(3);
  press(2, 'OK');
});

test('a double tap asks once, and the same question can be asked again later', () => {
  showAlert('Sign Out', 'Are you sure?');
  showAlert('Sign Out', 'Are you sure?');
  press(0, 'OK');
  // The second asking was dropped, not queued: otherwise it would have come up after this answer.
  expect(titles()).toHaveLength(1);
  showAlert('Sign Out', 'Are you sure?');
  expect(titles()).toHaveLength(2);
  press(1, 'OK');
});

test.each([
  [
    'an alert',
    () => {
      showAlert('Approve the first?');
      press(0, 'OK');
    },
  ],
  [
    'a sheet',
    () => {
      // The sheet's answer goes through `noteAnswer`, so it starts the same wait as a button of an
      // alert.
      void choose({ title: 'Approve which?', options: [{ label: 'The first', value: 1 }] });
      render(<ChoiceSheetHost />);
      fireEvent.press(screen.getByText('The first'));
    },
  ],
])('further taps on an answer in %s meet no question that comes up at once', (_, answer) => {
  answer();
  shown.mockClear();
  void confirm('Approve the second?', '', 'Approve');
  expect(titles()).toEqual([]);
  jest.runAllTimers();
  expect(titles()).toEqual(['Approve the second?']);
  press(0, 'Cancel');
});

test('late taps are waited for only after an answer, and never for a time below zero', () => {
  const timer = jest.spyOn(globalThis, 'setTimeout');
  void afterLateTaps();
  showAlert('Post the invoice?');
  press(0, 'OK');
  void afterLateTaps();
  // The first wait comes at least 1000 ms after any earlier answer, so nothing is left of the 600.
  // The second follows its answer with the clock standing still, so all 600 are left.
  expect(timer.mock.calls.map(([, wait]) => wait)).toEqual([0, 600]);
});

test('an alert that the phone dropped in the background comes back', () => {
  showAlert('Payment failed', 'Try again');
  returns.mock.calls[0]?.[1]('active');
  expect(titles()).toEqual(['Payment failed', 'Payment failed']);
  // The first showing reports that it was closed; that answers nothing.
  shown.mock.calls[0]?.[3]?.onDismiss?.();
  showAlert('Later');
  // "Later" is still queued. Had the dismissal counted as an answer, it would be the third title
  // by now.
  expect(titles()).toHaveLength(2);
  press(1, 'OK');
  expect(titles()).toHaveLength(3);
  press(2, 'OK');
});

test('the question of a closed screen ends as a no, and what it had to tell is still shown', async () => {
  setAskingScreen(() => 'quote');
  const answer = confirm('Convert?', 'Once only', 'Convert');
  showAlert('Saved');
  withdrawQuestions((screen) => screen === 'quote');
  // The alert can still be pressed after its question was withdrawn, but "Convert" no longer turns
  // the answer into a yes.
  press(0, 'Convert');
  expect(await answer).toBe(false);
  expect(titles()).toEqual(['Convert?', 'Saved']);
  press(1, 'OK');
});
