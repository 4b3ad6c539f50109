/*
 * Puts a summary card in front of a deck of at least two insights, under a fixed id that other
 * code can recognise.
 */
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';

export const FOR_YOU = '__for_you__';

/** Two or more insights get a card in front that sums them up. */
export function withForYou(insights: InsightDeckItem[]): InsightDeckItem[] {
  const [first] = insights;
  if (!first || insights.length < 2) return insights;
  const { severity, company_id, impact_rank, status, generated_at, expires_at } = first;
  // The ranking and dates come from the first insight. With six insights the title counts all six,
  // but the narrative lists four titles, one to a line.
  const summary: InsightDeckItem = {
    ...{ severity, company_id, impact_rank, status, generated_at, expires_at },
    id: FOR_YOU,
    category: 'for_you',
    source_type: 'client_summary',
    title: `${insights.length} things to look at today`,
    narrative: insights
      .slice(0, 4)
      .map(({ title }) => title)
      .join('\n'),
    supporting_data: null,
    action_options: [],
    citation_count: 0,
    claim_ids: {},
    agents_involved: null,
    snoozed_until: null,
    subject_type: '',
    subject_id: '',
  };
  return [summary, ...insights];
}
