import { fireEvent, render, screen } from '@testing-library/react-native';
import { TextField, type TextFieldProps } from './TextField';

const TYPED = '+٩٧١ ٥٠ ۱۲۳';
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
