/*
 * Checks the order, anchors and badges of the ring row, and where an insight's story starts and
 * leads.
 */
import type { SummaryPeriod } from '@/crm/overview/periods';
import type { SummaryStory } from '@/crm/overview/summaryStories';
import { deckItem } from '../testRows';
import { todayRings } from './todayRings';

jest.mock('@/ui/story/StoryRings', () => ({}));

const stories = [{ key: 'summary', label: 'Summary', anchor: true }, { key: 'inquiries' }] as SummaryStory[];
const period = { from: '2026-03-01', periodLabel: 'Today' } as SummaryPeriod;
const rings = (ids: string[]) =>
  todayRings({ insights: ids.map((id) => deckItem(id)), stories, period, pendingFollowups: 2 });

// A star marks the anchor and a dot the badge. The anchor moves from the CRM summary to All and
// then to For You as insights are added; the dot on inquiries comes from the two pending
// follow-ups.
test.each([
  [[], 'crm:summary* crm:inquiries•'],
  [['a'], '__all__* a crm:summary crm:inquiries•'],
  [['a', 'b'], '__for_you__* __all__ a b crm:summary crm:inquiries•'],
])('the insights %j give one anchor: %s', (ids, row) =>
  expect(
    rings(ids)
      .map(({ key, anchor, badge }) => `${key}${anchor ? '*' : ''}${badge ? '•' : ''}`)
      .join(' '),
  ).toBe(row),
);

test('an insight opens at its own place, and runs on into the summary', () =>
  expect(rings(['a', 'b']).find(({ key }) => key === 'b')?.params).toEqual({
    startIndex: 1,
    continueTo: { route: 'CrmSummaryStory', params: { startKey: 'summary', ...period } },
  }));
