/*
 * Tests `NumberField` together with `useNumberFields` through a small form that shows as text
 * whether it could save. What the user types reaches the form as a number or null, and a separate
 * hold tells refused text from an empty field.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import { NumberField } from './NumberField';
import { useNumberFields } from './useNumberFields';

/**
 * `max` and `shown` are props so that a rerender can change them while the form keeps its state.
 */
function Form({ max, shown = true }: { max?: number; shown?: boolean }) {
  const numbers = useNumberFields();
  const [cost, setCost] = useState<number | null>(null);
  return (
    <>
      {shown && <NumberField label="Cost" fields={numbers} max={max} value={cost} onChange={setCost} />}
      <Text>{numbers.unreadable ? 'holds back' : `saves ${cost}`}</Text>
    </>
  );
}
const type = (text: string) => fireEvent.changeText(screen.getByLabelText('Cost'), text);

test.each([
  ['5%', 'Enter a number'],
  ['-1', 'Cannot be negative'],
  ['1000000000000', 'Too large'],
])('%j holds the form back, and an emptied field does not', (text, error) => {
  render(<Form />);
  type(text);
  expect(screen.getByText(error)).toBeTruthy();
  expect(screen.getByText('holds back')).toBeTruthy();
  // The value is null before and after this, so only the released hold shows the difference.
  type('');
  expect(screen.getByText('saves null')).toBeTruthy();
  type('1,500');
  expect(screen.getByText('saves 1500')).toBeTruthy();
});

test('the form follows a range that changes, and a field that goes away', () => {
  render(<Form max={10} />);
  type('12');
  expect(screen.getByText('At most 10')).toBeTruthy();
  // Nothing is typed here: the field itself reports 12 once the range admits it.
  screen.rerender(<Form max={20} />);
  expect(screen.getByText('saves 12')).toBeTruthy();
  screen.rerender(<Form max={10} />);
  expect(screen.getByText('holds back')).toBeTruthy();
  // Unmounting has to release the hold, or the form would stay blocked by a field nobody can see.
  screen.rerender(<Form shown={false} />);
  expect(screen.queryByText('holds back')).toBeNull();
});
