import { act, renderHook, waitFor } from '@testing-library/react-native';
import { queryClient } from '@/app/backend/queryCache';
import { readDeliveryCustomer } from './checkoutReads';
import { useDelivery } from './useDelivery';

jest.mock('@/app/store', () => ({ useAppSelector: () => 'sara' }));
jest.mock('./checkoutReads', () => ({ readDeliveryCustomer: jest.fn() }));
afterEach(() => queryClient.clear());

const at = (address: string) => ({
  phone: '+971 50 1',
  address,
  address_line2: null,
  floor: null,
  city: 'Dubai',
  postal_code: null,
  formatted_address: null,
});

test('naming a walk-in keeps the delivery, and another customer has another address', async () => {
  jest.spyOn(console, 'log').mockImplementation();
  jest
    .mocked(readDeliveryCustomer)
    .mockImplementation(async (id) => at(id === 'ana' ? 'Palm Tower' : 'Villa 3'));
  const { result, rerender } = renderHook(useDelivery, { initialProps: null as string | null });
  const ofTheSale = { type: 'pickup', expectedDate: '2026-03-05', notes: 'Ring twice' } as const;
  const typed = { ...ofTheSale, address: 'Site 5, Al Quoz', flatNo: '12', city: 'Sharjah' };
  act(() => result.current.change((before) => ({ ...before, ...typed })));

  rerender('ana');
  await waitFor(() => expect(result.current.delivery.deliveryMobile).toBe('+971 50 1'));
  expect(result.current.delivery).toMatchObject({ ...typed, useCustomerAddress: false });

  rerender('ben');
  await waitFor(() => expect(result.current.delivery.address).toBe('Villa 3'));
  expect(result.current.delivery).toMatchObject({
    ...ofTheSale,
    useCustomerAddress: true,
    flatNo: '',
    city: 'Dubai',
  });
});
