/*
 * Draws the rows in a real `PickerSheet`, because a row gets the function that closes its picker
 * from the context the sheet provides.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { PickerRow } from './PickerRow';
import { PickerSheet } from './PickerSheet';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');

test('a tap on the chosen row closes the picker and chooses nothing', async () => {
  const [choose, close] = [jest.fn(), jest.fn()];
  await render(
    <PickerSheet
      onClose={close}
      search={{ accessibilityLabel: 'Search', value: '', onChangeText: jest.fn() }}
      data={[{ id: 'oak' }, { id: 'teak' }]}
      renderItem={({ item: { id } }) => (
        <PickerRow title={id} chosen={id === 'oak'} onPress={() => choose(id)} />
      )}
    />,
  );
  await fireEvent.press(screen.getByText('oak'));
  await fireEvent.press(screen.getByText('teak'));
  // `choose` ran once, for teak, and `close` once, for oak. A row that wasn't chosen leaves the
  // closing to its own `onPress`.
  expect([choose.mock.calls, close.mock.calls]).toEqual([[['teak']], [[]]]);
});
