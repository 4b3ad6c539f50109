/*
 * Checks grouping, counting and sectioning together on one shared set of entries and a small work
 * queue. The first case passes the groups on to the counts and the sections; the second starts
 * from empty groups with both reads failed.
 */
import type { Mission, WorkItem } from '@/app/assistant/assistantRecords';
import type { InboxItem } from './inboxRecords';
import { countsOf, groupInbox, sectionsOf } from './inboxSections';

const entry = (id: string, type: string, rest: Partial<InboxItem> = {}) =>
  ({ id, type, ...rest }) as InboxItem;
/**
 * Only `s1` is queued as an approval, so `s2` must come from the entries and the task must drop
 * out. The null `ranked_by` brings up the priority note.
 */
const mission = {
  ranked_by: null,
  work_items: [
    { source: 'task', source_id: 't' } as WorkItem,
    { source: 'approval', source_id: 's1' } as WorkItem,
  ],
} as Mission;
const step = { isWorkflowApproval: true, instanceId: 'i' };
const items = [
  entry('s1', 'approval', { ...step, stepId: 's1' }),
  entry('s2', 'approval', { ...step, stepId: 's2' }),
  entry('notice', 'approval'),
  ...['a', 'b', 'c', 'd'].map((id) => entry(id, 'alert')),
  entry('call', 'followup'),
];
const fine = { items, failed: false, mission, missionLoading: false, missionFailed: false };

test('an approval shows once as work, beside its notice', () => {
  const groups = groupInbox(items, mission);
  expect(groups.approvals.map(({ key }) => key)).toEqual(['m:s1', 'i:s2', 'i:notice']);
  expect(countsOf(groups)).toEqual({ all: 8, approval: 3, message: 0, system: 4 });

  const sections = sectionsOf('all', groups, fine);
  // Under "All" the four alerts are cut to three rows while their total stays 4.
  expect(sections.map(({ key, total, data }) => [key, total, data.length])).toEqual([
    ['approvals', 3, 3],
    ['messages', 0, 0],
    ['other', 1, 1],
    ['system', 4, 3],
  ]);
  expect(sections[0]?.note).toContain('No priority policy');
  expect(sectionsOf('system', groups, fine)[0]?.data).toHaveLength(4);
});

test('a failed read never looks like an empty section', () => {
  const nothing = groupInbox([], undefined);
  const state = { ...fine, items: [], mission: undefined, failed: true, missionFailed: true };
  // The gap skips Messages; with no other entries their section is left out, so System comes
  // third.
  const [approvals, , system] = sectionsOf('all', nothing, state);
  expect([approvals?.error, system?.error]).toEqual([
    expect.stringContaining('not an empty queue'),
    expect.stringContaining('not an empty list'),
  ]);
});
