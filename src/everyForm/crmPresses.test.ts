/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { insert } from '@backend/testing/rows';
import { completeFollowup } from '@/crm/followups/followups';
import { convertLeadToCustomer } from '@/crm/leads/conversion';
import { updateLead, updateLeadStatus } from '@/crm/leads/leads';
import type { LeadStatus } from '@/crm/records';
import { recordReview } from '@/crm/reviews/reviews';
import { press, testPresses } from './everyPress';

/**
 * The address the rows are inserted under and the company the presses name must be the same, so
 * both take it from here.
 */
const OASIS = demoId('company:oasis');
const [SARA, OMAR] = [demoId('user:sara'), demoId('user:omar')];
/**
 * These rows are not looked up in the demo data. The ids are made once, so that the inserted row
 * and the press that aims at it meet.
 */
const [LEAD, FOLLOWUP, REQUEST] = [demoId('a lead'), demoId('a follow-up'), demoId('a request')];
const customer_id = demoId('customer:1');

// Inserting once is enough, because testPresses gives the row of a case back its former values
// after each test. The three presses on a lead therefore share one row, and each finds it as
// 'new'.
beforeAll(async () => {
  await insert('crm_leads', [{ id: LEAD, company_id: OASIS, name: 'Noor', status: 'new' }]);
  await insert('crm_followups', [
    { id: FOLLOWUP, company_id: OASIS, customer_id, subject: 'Call back', scheduled_date: '2026-05-04' },
  ]);
  await insert('customer_interactions', [
    { id: REQUEST, company_id: OASIS, customer_id, review_requested: true, review_given: false },
  ]);
});

// Sara makes the first press of each test. Omar comes in where the next user of the same phone
// presses what somebody has undone.
testPresses(OASIS, [SARA, OMAR], {
  'move a lead': press<LeadStatus>({
    row: ['crm_leads', LEAD],
    one: ['proposal', { status: 'proposal' }],
    other: ['qualified', { status: 'qualified' }],
    press: (status) => updateLeadStatus(LEAD, status, OASIS),
  }),
  'lose a lead': press<string>({
    row: ['crm_leads', LEAD],
    one: ['Too dear', { status: 'lost', rejection_reason: 'Too dear' }],
    other: ['Moved away', { status: 'lost', rejection_reason: 'Moved away' }],
    // A second reason replaces the first: after 'Too dear' has landed, pressing with 'Moved away'
    // must leave 'Moved away' in the row.
    press: (rejection_reason) => updateLead(LEAD, { status: 'lost', rejection_reason }, OASIS),
  }),
  'convert a lead': press({
    row: ['crm_leads', LEAD],
    one: [null, { status: 'converted' }],
    other: null,
    // There is nothing to choose here, so the input is null, and with no other input the test for
    // one isn't registered.
    press: () => convertLeadToCustomer({ companyId: OASIS, lead: { id: LEAD } }),
  }),
  'complete a follow-up': press<string>({
    row: ['crm_followups', FOLLOWUP],
    one: ['Wants oak', { status: 'completed', notes: 'Wants oak' }],
    other: ['Wants teak', { status: 'completed', notes: 'Wants teak' }],
    press: (notes) => completeFollowup(FOLLOWUP, notes, OASIS),
  }),
  'record the answer to a request for a review': press<number>({
    row: ['customer_interactions', REQUEST],
    one: [4, { review_given: true, review_rating: 4 }],
    other: [5, { review_given: true, review_rating: 5 }],
    // Naming the interaction makes this an answer to the request that stands there, so the rating
    // of 4 or 5 is looked for in that very row.
    press: (rating) =>
      recordReview({ companyId: OASIS, customerId: customer_id, interactionId: REQUEST, rating }),
  }),
});
