/*
 * Renders cart lines on a real cart store with the backend calls mocked, and checks when a typed
 * discount counts and which lines are drawn again. Both tests share one store, so each sets the
 * lines to be answered and loads them before rendering.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { useSyncExternalStore } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { getBucketV2, updateBucketItem } from '../cart/cart';
import { CartLine } from './CartLine';
import { createCart } from './cartStore';

jest.mock('@/app/navigation/navigation', () => ({ useAppNavigation: jest.fn() }));
jest.mock('../cart/cart', () => ({ getBucketV2: jest.fn(), updateBucketItem: jest.fn() }));

const cart = createCart(null);

function Lines() {
  const { items, drafts } = useSyncExternalStore(cart.subscribe, cart.get);
  return items.map((item) => (
    <CartLine key={item.id} item={item} draft={drafts[item.id]?.text} cart={cart} />
  ));
}

/**
 * Sets what the next load answers. The ids are positions, so a second call with the same first
 * name gives an equal first line, and a new name in second place reads as a change to that line.
 */
function store(...names: string[]) {
  const line = { quantity: 1, unit_price: 1000, discount_percent: 0, discount_amount: 0, line_total: 1000 };
  const items = names.map((name, index) => ({ ...line, id: index, product_name: name }));
  jest.mocked(getBucketV2).mockResolvedValue({ success: true, items } as never);
}

test('a typed discount lowers the total when the keyboard closes over it, and is sent once', async () => {
  store('Sofa', 'Lamp');
  const sent = jest.mocked(updateBucketItem).mockResolvedValue({ success: true });
  await cart.load();
  render(<Lines />);

  const field = screen.getByLabelText('Discount on Sofa');
  fireEvent(field, 'focus');
  fireEvent.changeText(field, '150');
  // Typing alone leaves the total at 2 × 1000; closing the keyboard applies the 150 as an amount,
  // which gives 1850.
  expect(cart.get().totals.totalAmount).toBe(2000);
  await act(async () => void DeviceEventEmitter.emit('keyboardDidHide', {}));
  expect(cart.get().totals.totalAmount).toBe(1850);
  await waitFor(() => expect(sent).toHaveBeenCalled());
  // Leaving the field is a second occasion to send the same discount. Settling the cart first lets
  // a repeated call show up in the count.
  fireEvent(field, 'blur');
  await act(cart.settle);
  expect(sent).toHaveBeenCalledTimes(1);
});

test('when the cart is read again, only the line that has changed is drawn anew', async () => {
  store('Sofa', 'Lamp');
  await cart.load();
  render(<Lines />);
  // The mocked hook serves as a counter of drawn lines. Clearing it drops the calls of the first
  // render, so the one call expected below belongs to the renamed lamp.
  const drawn = jest.mocked(useAppNavigation).mockClear();
  store('Sofa', 'Desk lamp');
  await act(cart.load);
  expect(screen.getByText('Desk lamp')).toBeTruthy();
  expect(drawn).toHaveBeenCalledTimes(1);
});
