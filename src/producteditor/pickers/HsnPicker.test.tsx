import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ProductForm } from '../form/useProductForm';
import { HsnPicker } from './HsnPicker';

const mockFurniture = { id: '1', code: '9403', description: 'Furniture', gst_rate: 18, level: 2 };
jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');
jest.mock('@/inventory/lookups/hsnCodes', () => ({}));
jest.mock('@/ui/read/useSearch', () => ({ useSearch: () => ({ found: [mockFurniture] }) }));

test('a tap on the marked code chooses it again, which fills the tax rate', () => {
  const form = { formData: { hsn_code: '9403' }, handleHSNSelect: jest.fn() };
  render(<HsnPicker form={form as never as ProductForm} closePicker={jest.fn()} />);
  fireEvent.press(screen.getByText('9403'));
  expect(form.handleHSNSelect).toHaveBeenCalledWith(mockFurniture);
});
