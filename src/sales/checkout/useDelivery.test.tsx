/*
 * Checks what becomes of the delivery details when a walk-in is named, a customer is replaced or
 * removed, or a read fails once. The customer's record is mocked. The query cache is shared, so it
 * is emptied after each test and no test is answered by another's read.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react-native';
import { queryClient } from '@/app/backend/queryCache';
import { readCustomer } from '@/customers/service/customers';
import { DeliveryCard } from './DeliveryCard';
import { useDelivery } from './useDelivery';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/app/store', () => ({ useAppSelector: () => 'sara' }));
jest.mock('@/customers/service/customers', () => ({ readCustomer: jest.fn() }));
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
  // Ana gets 'Palm Tower' and others 'Villa 3', so the address tells whose record filled it.
  jest
    .mocked(readCustomer)
    .mockImplementation(async (id) => at(id === 'ana' ? 'Palm Tower' : 'Villa 3') as never);
  const { result, rerender } = renderHook(useDelivery, { initialProps: null as string | null });
  const ofTheSale = { type: 'pickup', expectedDate: '2026-03-05', notes: 'Ring twice' } as const;
  const typed = { ...ofTheSale, address: 'Site 5, Al Quoz', flatNo: '12', city: 'Sharjah' };
  act(() => result.current.change((before) => ({ ...before, ...typed })));

  // From null to 'ana' the typed address must survive. The phone shows that her record has
  // arrived; before that, the check would pass without proving anything.
  rerender('ana');
  await waitFor(() => expect(result.current.delivery.deliveryMobile).toBe('+971 50 1'));
  expect(result.current.delivery).toMatchObject({ ...typed, useCustomerAddress: false });

  // Type, date and notes belong to the sale and stay, while address, flat and city give way to
  // those of the new customer.
  rerender('ben');
  await waitFor(() => expect(result.current.delivery.address).toBe('Villa 3'));
  expect(result.current.delivery).toMatchObject({
    ...ofTheSale,
    useCustomerAddress: true,
    flatNo: '',
    city: 'Dubai',
  });
});

test('one lost request costs no delivery its address', async () => {
  // Only the first call is rejected, so the address can come only from a further try.
  jest
    .mocked(readCustomer)
    .mockRejectedValueOnce(new TypeError('Network request failed'))
    .mockResolvedValue(at('Villa 3') as never);
  const { result } = renderHook(() => useDelivery('ben'));
  await waitFor(() => expect(result.current.reading).toBe(false));
  expect(result.current.delivery.address).toBe('Villa 3');
});

/**
 * The key mounts a new card for another customer, while the hook outside it keeps its state.
 */
const Delivery = ({ of }: { of: string | null }) => <DeliveryCard key={of} details={useDelivery(of)} />;

test("a walk-in in place of a customer is not shown that customer's address", async () => {
  jest.mocked(readCustomer).mockResolvedValue(at('Villa 3') as never);
  render(<Delivery of="ben" />);
  await screen.findByText('Villa 3');
  // Checked without waiting, as the new field must be empty from its first render.
  screen.rerender(<Delivery of={null} />);
  expect(screen.getByLabelText('Delivery Address')).toHaveProp('value', '');
});
