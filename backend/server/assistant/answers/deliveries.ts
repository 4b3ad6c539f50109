/*
 * Reports the deliveries still to go out and how many of them are late. Two claims, one for each
 * figure, supply the counts, the metrics and the rows of the table.
 */
import { makeClaim } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { counted, link, listed, metric, shortDay, type Topic } from './topic';

export const deliveries: Topic = {
  words: /\b(deliver(y|ies)?|dispatch)\b/i,
  agent: 'Deliveries',
  doing: 'Looking at the delivery notes…',
  async answer(reader) {
    const [open, late] = await Promise.all(
      [CLAIM_KINDS.openDeliveries, CLAIM_KINDS.lateDeliveries].map((kind) => makeClaim(reader, kind)),
    );
    // Either claim being null makes the whole answer null, which the gateway turns into its
    // refusal.
    if (!open || !late) return null;
    // The late claim also colours the open one's rows: an id found in both is red.
    const lateIds = new Set(late.evidence.map(({ ref_id }) => ref_id));
    return {
      headline: 'Deliveries',
      narrative: `Still to go out: **${counted(open.value, 'delivery', 'deliveries')}**, ${late.value} of them late.`,
      blocks: [
        { type: 'metrics', items: [metric(open, 'Delivery notes'), metric(late, 'Delivery notes')] },
        ...listed(open, {
          title: 'Due first',
          heads: ['Delivery', 'Date'],
          source: 'Delivery notes; red is late',
          fact: ({ day }) => shortDay(day),
          signal: ({ ref_id }) => (lateIds.has(ref_id) ? 'red' : 'green'),
        }),
        link('Open deliveries', 'Deliveries'),
      ],
    };
  },
};
