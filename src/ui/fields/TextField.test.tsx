/*
 * Tests two things `TextField` does beyond showing text: turning Arabic digits into Latin ones for
 * some keyboards, and closing the keyboard when the field being edited is removed.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Keyboard } from 'react-native';
import { TextField, type TextFieldProps } from './TextField';

/**
 * Mixes two sets of digits, Arabic-Indic in the first two groups and Persian in the last, which
 * have different character codes.
 */
const TYPED = '+٩٧١ ٥٠ ۱۲۳';
// Phone and whole-number fields convert, whether set by `inputMode` or `keyboardType`; decimal,
// email and plain ones hand on the text untouched.
test.each<[TextFieldProps, string]>([
  [{ inputMode: 'tel' }, '+971 50 123'],
  [{ inputMode: 'numeric' }, '+971 50 123'],
  [{ keyboardType: 'phone-pad' }, '+971 50 123'],
  [{ keyboardType: 'number-pad' }, '+971 50 123'],
  [{ inputMode: 'decimal' }, TYPED],
  [{ inputMode: 'email' }, TYPED],
  [{}, TYPED],
])('Arabic digits in a field with %j are taken as %s', (props, taken) => {
  const onChangeText = jest.fn();
  render(<TextField label="Field" {...props} onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Field'), TYPED);
  expect(onChangeText).toHaveBeenCalledWith(taken);
});

test('the keyboard closes before the field with the cursor is removed, and stays when another one is', () => {
  const form = (...labels: string[]) => (
    <>
      {labels.map((label) => (
        <TextField key={label} label={label} />
      ))}
    </>
  );
  // On Android it is too late once the field has gone: the cursor is in another one by then.
  const closedInTime: boolean[] = [];
  // Records, at the moment of closing, whether the field is still there; a plain call count would
  // not show the order.
  jest
    .spyOn(Keyboard, 'dismiss')
    .mockImplementation(() => void closedInTime.push(screen.queryByLabelText('Second') !== null));
  render(form('First', 'Second', 'Third'));
  fireEvent(screen.getByLabelText('Third'), 'focus');
  // Third has had the cursor but lost it, so removing it must not close the keyboard.
  fireEvent(screen.getByLabelText('Third'), 'blur');
  fireEvent(screen.getByLabelText('Second'), 'focus');
  screen.rerender(form('First', 'Second'));
  expect(closedInTime).toEqual([]);
  screen.rerender(form('First'));
  expect(closedInTime).toEqual([true]);
});
