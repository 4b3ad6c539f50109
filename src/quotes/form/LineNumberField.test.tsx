/*
 * Drives one number field with a mocked commit through focus, typing, a closing keyboard and blur,
 * to pin down when the typed text reaches the line and as which number.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { LineNumberField } from './LineNumberField';

test('a typed number goes into the line once: when the keyboard closes over it, or when the field is left', async () => {
  const onCommit = jest.fn();
  const openField = { current: null };
  // The mock changes no line, so `value` stays 1, and "3", "12." and the empty text each count as
  // an edit.
  const field = { value: 1, share: 1, openField, holdSave: () => () => {}, onCommit };
  render(<LineNumberField label="Qty" {...field} />);
  const closeKeyboard = () => act(async () => void DeviceEventEmitter.emit('keyboardDidHide', {}));
  const quantity = screen.getByLabelText('Qty');

  fireEvent(quantity, 'focus');
  fireEvent.changeText(quantity, '3');
  await closeKeyboard();
  expect(onCommit.mock.calls).toEqual([[3]]);
  // The commit on closing has cleared the pending text, so the blur finds nothing to hand over.
  fireEvent(quantity, 'blur');
  expect(onCommit.mock.calls).toEqual([[3]]);

  // Whoever goes on after "12." means 12.5, and not 125.
  fireEvent(quantity, 'focus');
  fireEvent.changeText(quantity, '12.');
  await closeKeyboard();
  expect(quantity.props.value).toBe('12.');
  fireEvent(quantity, 'blur');
  expect(onCommit.mock.lastCall).toEqual([12]);
  fireEvent(quantity, 'focus');
  fireEvent.changeText(quantity, '');
  await closeKeyboard();
  expect(onCommit.mock.lastCall).toEqual([0]);
});
