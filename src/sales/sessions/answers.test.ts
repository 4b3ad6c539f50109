/** @jest-environment ./backend/testing/environment.ts */

import { hurryRetries } from '@backend/testing/network';
import { answerWith, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { assignToSalesman } from '@/frontoffice/assign/assignment';
import { linkCustomer, transferSession } from '@/frontoffice/sessions/sessionChanges';
import { addToBucketV2 } from '../cart/addToCart';
import { updateBucketItem } from '../cart/cart';
import { logProductEnquiry } from '../cart/enquiries';
import { openTestShowroom } from '../testRows';
import { createSalesSession, endSalesSession } from './sessions';

beforeAll(hurryRetries);
beforeEach(() => {
  jest.spyOn(console, 'error').mockImplementation();
});

// Runs seven calls with three answers each: an error text, an empty object and null. None of these
// 21 answers says `success`, so each must count as a refusal.
test('a procedure that does not say that it has succeeded has refused, and changes nothing', async () => {
  const at = await openTestShowroom();
  // This open session is what the link, transfer and end cases act on, and its cart line is what
  // the update case changes.
  const { session_id = '' } = await createSalesSession({ customerId: at.ana });
  const { bucketId = '' } = await addToBucketV2({ productId: at.sofa, quantity: 1, sessionId: session_id });
  const session = { id: session_id, notes: null, customer_id: at.ana, assigned_by: null };
  const assignment = {
    companyId: at.company,
    customerId: at.ana,
    salesman: { worker_id: at.omarWorker },
    assignedBy: at.sara,
  };
  const reason = 'Line not found';
  const none = 'No response from server';
  // Procedure, call, and the expected error text for the three answers in that order. An empty
  // text means that the failure carries no words of its own. `create_sales_session` appears twice
  // because a transfer goes through it as well.
  const cases: [string, () => Promise<unknown>, words: string[]][] = [
    ['update_sales_bucket_item', () => updateBucketItem(bucketId, { quantity: 2 }), ['', '', '']],
    [
      'log_product_enquiry',
      () => logProductEnquiry({ productId: at.sofa, action: 'scanned' }),
      [reason, 'Failed to log enquiry', none],
    ],
    ['link_session_to_customer', () => linkCustomer([session_id], at.ben), [reason, '', '']],
    ['assign_customer_to_salesman', () => assignToSalesman(newId(), assignment), [reason, '', '']],
    [
      'create_sales_session',
      () => createSalesSession({ customerId: at.ben }),
      [reason, 'Failed to create session', none],
    ],
    [
      'create_sales_session',
      () => transferSession(at.company, session, { id: at.omarWorker, user_id: at.omar }),
      [reason, '', ''],
    ],
    [
      'end_sales_session',
      () => endSalesSession({ sessionId: session_id }),
      [reason, 'Failed to end session', none],
    ],
  ];
  for (const [procedure, run, words] of cases) {
    // The index ties each answer to its words: 0 is the error text, 1 the empty object, 2 null.
    for (const [index, answer] of [`{"error": "${reason}"}`, '{}', null].entries()) {
      await answerWith(procedure, answer);
      // Some functions throw and others return their failure. Both are brought to the same shape
      // here, so one expectation fits all.
      const given = await run().catch((error) => ({ success: false, error: error.message }));
      // The procedure's name stands on both sides only so that a failing comparison shows which
      // case it was. The default `error` covers results that have none.
      expect([procedure, { error: '', ...(given as object) }]).toMatchObject([
        procedure,
        { success: false, error: words[index] },
      ]);
    }
  }
  // Exactly one row, still active: the refused starts added no session and the refused end closed
  // none.
  expect(await sql('select status from sales_sessions')).toEqual([{ status: 'active' }]);
});
