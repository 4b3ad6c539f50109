/*
 * Walks through the builder by pressing buttons by name, and checks how long an opened group of
 * other materials is remembered. The screen, its steps and the builder are real; the lists, the
 * cart action, navigation and icons are mocked.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { CustomProductScreen } from './CustomProductScreen';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');
jest.mock('@/app/backend/client', () => ({ getCurrentCompanyId: () => 'oasis' }));
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: () => () => {} }));
jest.mock('./useAddCustomItem', () => ({ useAddCustomItem: () => ({}) }));
jest.mock('./customLookups', () => ({}));
/**
 * Jest lifts `jest.mock` above this constant and accepts it in a factory because its name begins
 * with "mock". Both categories allow the same group, so only the change of category can close the
 * others.
 */
const mockLists = {
  category: [
    { id: 'sofas', name: 'Sofas', allowed_material_groups: ['Fabric'] },
    { id: 'beds', name: 'Beds', allowed_material_groups: ['Fabric'] },
  ],
  subcategory: [],
  material: [{ id: 'teak', name: 'Teak', group: 'Wood' }],
  finish: [],
  supplier: [],
};
jest.mock('./useLookupLists', () => ({
  useLookupLists: () => ({ lists: mockLists, errors: {}, recent: [], loading: false }),
}));

const press = (...names: (string | RegExp)[]) => {
  for (const name of names) fireEvent.press(screen.getByRole('button', { name }));
};

test('other materials stay open until another category is chosen', () => {
  render(<CustomProductScreen />);
  // Pressing Teak moves on a step, so one "Back" returns to the materials.
  press('Create New Custom Product', 'Sofas', 'Skip to Material', 'Other Materials (1)', 'Teak');
  press(/^Back/);
  screen.getByRole('button', { name: 'Teak' });
  press(/^Back/, /^Back/, 'Sofas', 'Skip to Material');
  screen.getByRole('button', { name: 'Teak' });
  press(/^Back/, /^Back/, 'Beds', 'Skip to Material');
  expect(screen.queryByRole('button', { name: 'Teak' })).toBeNull();
});
