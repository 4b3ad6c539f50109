/*
 * Puts together one employee's deck by loading insights and journeys side by side, joining them in
 * that order and filling in the fields that a post leaves out. The limit cuts the joined list, so
 * journeys are the first to drop out.
 */
import type { InsightDeck } from '@/app/assistant/assistantRecords';
import { insightsOf } from './insights';
import { journeyPostsOf } from './journeyPosts';
import type { Reader } from './reader';
import { withSocial } from './social';

const DAY = 86_400_000;

/** The insights, which are only told as stories, then the journeys, which are posts as well. */
export async function deckOf(reader: Reader, limit: number): Promise<InsightDeck> {
  const [insights, journeys] = await Promise.all([
    insightsOf(reader),
    journeyPostsOf(reader).then((posts) => withSocial(reader, posts)),
  ]);
  // The post is spread last, so its own severity, claims or actions replace these defaults.
  const items = [...insights, ...journeys].slice(0, limit).map((post, place) => ({
    company_id: reader.employee.company_id,
    severity: 'normal',
    impact_rank: place + 1,
    supporting_data: null,
    action_options: [],
    citation_count: 0,
    claim_ids: {},
    status: 'active',
    generated_at: new Date().toISOString(),
    expires_at: new Date(Date.now() + DAY).toISOString(),
    agents_involved: null,
    source_type: 'records',
    snoozed_until: null,
    ...post,
  }));
  return { items, count: items.length };
}
