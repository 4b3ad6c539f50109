/*
 * Renders one card that has more actions than it may show, a zero amount and a denied role, then
 * checks what is left out, what is explained and what a press reports.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import { InboxItemCard } from './InboxItemCard';

jest.mock('@expo/vector-icons/Feather', () => 'Icon');

const action = (type: string) => ({ type, label: type, variant: 'neutral' as const });
/**
 * `share` comes fourth and must be cut off; the amount 0 must not appear as money. The runtime
 * gives no reason, so the default text is expected.
 */
const item: InboxItem = {
  id: '1',
  type: 'approval',
  title: 'Bill of Al Noor',
  description: '',
  priority: 'high',
  isRead: false,
  createdAt: '2026-03-01T08:00:00Z',
  context: { amount: 0, supplierName: 'Al Noor' },
  actions: ['approve', 'reject', 'view', 'share'].map(action),
  runtime: { band: 'high', executable: false },
};

test('a card offers three actions and says why the user cannot act', () => {
  const pressed = jest.fn();
  render(<InboxItemCard item={item} onActionPress={pressed} />);
  expect(screen.queryByLabelText('share')).toBeNull();
  expect(screen.queryByText(/AED/)).toBeNull();
  screen.getByText('Your role cannot complete this item yet');
  fireEvent.press(screen.getByLabelText('reject'));
  expect(pressed).toHaveBeenCalledWith(item, 'reject');
});
