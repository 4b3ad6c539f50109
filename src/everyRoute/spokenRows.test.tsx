/*
 * Checks what a screen reader says after the title of several kinds of list row. The keys of the
 * rows table are the expected texts and its values the elements to render, so an entry there is a
 * test case. All share one title, by which a single query finds the button whose accessibility
 * value is compared.
 */
import { render, screen } from '@testing-library/react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import { MissionApprovalRow } from '@/approvals/inbox/MissionApprovalRow';
import { NotificationRow } from '@/approvals/inbox/NotificationRow';
import { CommandListRow } from '@/operations/CommandListRow';
import { CustomerRow } from '@/sales/startSession/CustomerRows';
import { FilterChips } from '@/ui/list/FilterChips';

// A string in place of the component renders as a plain element, so no icon font has to load.
jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');

const ignore = () => {};
const title = 'Al Noor';
/**
 * An hour is 3,600,000 ms. 49 hours ago is two days and one hour, which the row words as "2d
 * overdue".
 */
const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString();
const approval = {
  title,
  band: 'high',
  due_at: hoursAgo(49),
  commercial: { reference: 'PO-7', counterparty: 'Teak House', amount: 500, currency: 'AED' },
} as WorkItem;
/**
 * The amount of 0 is deliberate: it must be spoken as 0.00 and not be dropped as if there were
 * none.
 */
const notice = {
  title,
  description: 'Sara asks',
  createdAt: hoursAgo(2),
  context: { amount: 0 },
} as InboxItem;
const look = { icon: 'cart', iconBg: '#FFF', iconFg: '#000', title, onPress: ignore } as const;
const customer = { id: '1', name: title, phone: '+971 50 123 4567', city: 'Dubai' };
/**
 * Without a count the chip must still give an empty text.
 */
const chips = (count?: number) => (
  <FilterChips chips={[{ key: 'a', label: title, count }]} selected="a" onSelect={ignore} />
);

const rows = {
  'High · PO-7 · Teak House · AED\u00A0500.00 · 2d overdue': (
    <MissionApprovalRow item={approval} running={null} onOpen={ignore} onDecide={ignore} />
  ),
  'Sara asks · AED\u00A00.00 · 2h ago': <NotificationRow item={notice} onPress={ignore} />,
  '2 pending · 1 urgent': <CommandListRow {...look} subtitle="2 pending" meta="1 urgent" />,
  '+971 50 123 4567 · Dubai': <CustomerRow customer={customer} disabled={false} onPress={ignore} />,
  '3': chips(3),
  // Android goes on saying the last text until it gets another, if only an empty one.
  '': chips(),
};

test.each(Object.entries(rows))('after a row\'s title a screen reader says "%s"', (text, row) => {
  render(row);
  const said = screen.getByRole('button', { name: title }).props.accessibilityValue;
  expect(said).toMatchObject({ text });
});
