/*
 * Words the confirmation for each action as a title, a message and the label of the button that
 * agrees. The caller spreads the result into `confirm`, so the order of the three matters.
 */
import type { Decision } from '@/approvals/approvalRecords';

export type Action = Decision | 'complete';

const RECORDED = 'This is recorded in the approval history under your name.';

const DECISIONS = {
  approve: { verb: 'Approve', ofDiscount: 'The discount stands and the quote proceeds.' },
  reject: { verb: 'Reject', ofDiscount: 'The discount is declined and the requester is notified.' },
};

/** What the user is asked before an action; `sourceType` is what an approval is about. */
export function questionBefore(
  action: Action,
  sourceType?: string,
): [title: string, message: string, yes: string] {
  if (action === 'complete')
    return [
      'Mark this follow-up completed?',
      'The follow-up record is stamped completed with the current time and it leaves your Mission.',
      'Mark Completed',
    ];
  // "complete" has returned above, so `action` is one of the two keys here.
  const { verb, ofDiscount } = DECISIONS[action];
  // Approving a "sales_discount" explains the effect on the quote and then the record; another or
  // unknown source type gets the sentence about the record alone.
  return [
    `${verb} this request?`,
    sourceType === 'sales_discount' ? `${ofDiscount} ${RECORDED}` : RECORDED,
    verb,
  ];
}
