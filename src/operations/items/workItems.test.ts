/*
 * Checks grouping, filter counts, search and band headings against one shared list of five items.
 * The list's order is part of the tests, since groups and headings are expected in the order in
 * which the items come.
 */
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { bandRows } from '../queue/queueRows';
import { groupWorkItems } from './workGroups';
import { filterOptions, searchWork } from './workItems';

/**
 * The title doubles as `source_id`, so titles must differ for the items to have distinct keys. The
 * cast allows fields that no test needs to be left out.
 */
const item = (title: string, changes: Partial<WorkItem> = {}) =>
  ({
    source: 'task',
    source_id: title,
    title,
    why: [],
    band: 'normal',
    executable: true,
    ...changes,
  }) as WorkItem;

/**
 * The two bills are kept apart on purpose: they must still join one group, yet fall into separate
 * "high" sections. "soon" is a due date that can't be read.
 */
const items = [
  item('Bill A', { capability: 'create_vendor_bill', band: 'high', executable: false }),
  item('Discount', { source: 'approval', band: 'critical', executable: false, why: ['By Sara', 'Level 1'] }),
  item('Audit', { source: 'audit', band: 'high', due_at: '2020-01-01' }),
  item('Bill B', { capability: 'create_vendor_bill', band: 'high', due_at: 'soon' }),
  item('Dust', { band: 'medium' }),
];

test('work is grouped by capability, else by source, in the order it came in', () => {
  expect(groupWorkItems(items)).toMatchObject([
    { label: 'Create Vendor Bill', icon: 'receipt-outline', count: 2, urgent: 2, anyExecutable: true },
    { key: 'src:approval', label: 'Approvals', fg: '#C2410C', urgent: 1, anyExecutable: false },
    { label: 'audit', icon: 'ellipse-outline' },
    { key: 'src:task', urgent: 0 },
  ]);
});

test('the fixed filters are offered even when empty, and further sources after them', () => {
  // Urgent is 4 because "high" and "critical" count and "medium" doesn't. "audit" has no entry of
  // its own, so it comes last under its raw name.
  expect(
    filterOptions(items)
      .map(({ label, count }) => `${label} ${count}`)
      .join(),
  ).toBe('All 5,Urgent 4,Approvals 1,Tasks 3,SOPs 0,audit 1');
});

test('a search looks in titles and reasons', () => {
  expect(searchWork(items, 'BILL')).toEqual([items[0], items[3]]);
  // Matches across two reasons, which works only while `reasonsOf` joins them with " · ".
  expect(searchWork(items, 'sara · level')).toEqual([items[1]]);
});

test('a band that comes back opens another section, which counts its own overdue items', () => {
  const headings = bandRows(items).flatMap((row) =>
    row.kind === 'band' ? `${row.band} ${row.overdue}` : [],
  );
  // The second "high" section holds Audit and Bill B; only Audit is overdue, as an unreadable date
  // doesn't count.
  expect(headings).toEqual(['high 0', 'critical 0', 'high 1', 'medium 0']);
});
