/*
 * Sums up what customers owe and how much of it is overdue. Two claims are made side by side; the
 * open one fills the table, and the overdue one supplies the second figure and marks rows.
 */
import { formatCurrency } from '@/ui/amounts/money';
import { makeClaim } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { counted, figure, link, listed, metric, type Topic } from './topic';

export const receivables: Topic = {
  words: /\b(receivables?|owes? us|owed|overdue|outstanding|unpaid|collect)\b/i,
  agent: 'Finance',
  doing: 'Going through the open invoices…',
  async answer(reader) {
    const [open, overdue] = await Promise.all(
      [CLAIM_KINDS.receivables, CLAIM_KINDS.overdue].map((kind) => makeClaim(reader, kind)),
    );
    // Without both claims there is no answer, as the sentence presents one figure as part of the
    // other.
    if (!open || !overdue) return null;
    const late = new Set(overdue.evidence.map(({ ref_id }) => ref_id));
    return {
      headline: 'What customers owe',
      narrative: [
        `- **${figure(open)}** is open on ${counted(open.record_count, 'invoice')}.`,
        `- **${figure(overdue)}** of it, on ${counted(overdue.record_count, 'invoice')}, is overdue.`,
      ].join('\n'),
      blocks: [
        { type: 'metrics', items: [metric(open, 'Invoices'), metric(overdue, 'Invoices')] },
        ...listed(open, {
          title: 'Largest balances',
          heads: ['Invoice', 'Open'],
          source: 'Invoices; red is overdue',
          // `listed` takes the first rows as they come, so the title "Largest balances" relies on
          // the order of the claim's evidence. Amounts are written in the unit of the claim.
          fact: ({ amount }) => formatCurrency(amount, open.unit),
          signal: ({ ref_id }) => (late.has(ref_id) ? 'red' : 'blue'),
        }),
        link('Open invoices', '/finance/invoices'),
      ],
      suggestedFollowUps: ['How are sales this month?'],
    };
  },
};
