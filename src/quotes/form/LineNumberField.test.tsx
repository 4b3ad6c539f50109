import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { LineNumberField } from './LineNumberField';

test('a typed number goes into the line once: when the keyboard closes over it, or when the field is left', async () => {
  const onCommit = jest.fn();
  const openField = { current: null };
  const field = { value: 1, share: 1, openField, holdSave: () => () => {}, onCommit };
  render(<LineNumberField label="Qty" {...field} />);
  const closeKeyboard = () => act(async () => void DeviceEventEmitter.emit('keyboardDidHide', {}));
  const quantity = screen.getByLabelText('Qty');

  fireEvent(quantity, 'focus');
  fireEvent.changeText(quantity, '3');
  await closeKeyboard();
  expect(onCommit.mock.calls).toEqual([[3]]);
  fireEvent(quantity, 'blur');
  expect(onCommit.mock.calls).toEqual([[3]]);
});
