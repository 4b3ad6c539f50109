import { fireEvent, render, screen } from '@testing-library/react-native';
import type { Read } from '@/ui/read/useRead';
import type { Choice } from '../choices';
import { PickerField } from './PickerField';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');

test('customers of the same name are told apart by their phone', async () => {
  const choose = jest.fn();
  const data = ['050 111', '050 222'].map((phone) => ({ id: phone, name: 'Anil Malik', phone }));
  await render(
    <PickerField
      value={null}
      options={{ data } as Read<Choice[]>}
      placeholder="Customer"
      onChange={choose}
    />,
  );
  await fireEvent.press(screen.getByText('Customer'));
  await fireEvent.press(screen.getByText('050 222'));
  expect(choose).toHaveBeenCalledWith(data[1]);
});
