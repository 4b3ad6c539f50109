import { explainBlocked } from './blockedExplanations';
import type { QuoteActionContext } from './quoteStates';

const facts = (status: string, rest: Partial<QuoteActionContext> = {}): QuoteActionContext => ({
  status,
  ...rest,
});
const order = { convertedOrderId: 'o1', convertedOrderNumber: 'SO-2026-00007' };
const pending = { discountApprovalStatus: 'pending_approval' };
const refused = { discountApprovalStatus: 'rejected' };

test.each([
  ['edit', 'draft sent accepted expired viewed revised'],
  ['convert', 'draft sent accepted viewed revised'],
  ['cancel', 'draft sent accepted rejected expired viewed revised'],
  ['edit_design_lines', 'draft revised'],
  ['delete', ''],
])('%s is open in: %s', (action, open) => {
  const states = 'draft sent accepted rejected expired converted cancelled viewed revised archived'.split(
    ' ',
  );
  expect(states.filter((status) => !explainBlocked(action, facts(status))).join(' ')).toBe(open);
});

test.each<[string, QuoteActionContext, string]>([
  ['convert', facts('draft', pending), 'Waiting on discount approval'],
  ['convert', facts('accepted', refused), 'Discount was rejected'],
  ['convert', facts('converted', refused), 'Discount was rejected'],
  ['edit', facts('converted', pending), 'This quotation is locked'],
  ['convert', facts('converted'), 'Already converted'],
  ['cancel', facts('converted'), 'Cancel the sales order instead'],
  ['edit', facts('cancelled'), 'This quotation was cancelled'],
  ['edit', facts('rejected'), 'The customer declined this offer'],
  ['convert', facts('expired'), 'This quotation has expired'],
  ['delete', facts('converted'), 'Quotations are never deleted'],
  ['edit_design_lines', facts('sent'), 'Engineering lines are frozen'],
  ['edit', facts('archived'), 'Not available at this stage'],
  ['print', facts('draft'), 'Not available at this stage'],
])('%s on %j: %s', (action, context, title) => {
  expect(explainBlocked(action, context)?.title).toBe(title);
});

test('the reasons name what is known', () => {
  const said = (action: string, context: QuoteActionContext) => explainBlocked(action, context)?.because;
  expect(said('convert', facts('converted', order))).toContain('already converted to SO-2026-00007.');
  expect(said('convert', facts('converted'))).toContain('already converted to the sales order it created.');
  expect(said('edit', facts('cancelled'))).toBe('It was cancelled.');
  expect(
    said(
      'edit',
      facts('cancelled', { cancelledAt: '3 Mar', cancelledByName: 'Sara', cancellationReason: 'Moved' }),
    ),
  ).toBe('It was cancelled on 3 Mar by Sara. Reason: Moved.');
  expect(said('convert', facts('expired', { validUntil: '2026-03-01' }))).toContain(
    'lapsed on 2026-03-01, so',
  );
  expect(said('send', facts('viewed'))).toBe('A quotation in viewed status does not support “send”.');
  expect(said('edit_design_lines', facts('viewed', { quoteNumber: 'QT-1' }))).toContain(
    'Quotation QT-1 is sent.',
  );
});

test('what is still open is listed without what the discount holds back', () => {
  expect(explainBlocked('send', facts('sent', refused))?.whatToDo).toBe(
    'Available here: edit, accept, reject, cancel.',
  );
  expect(explainBlocked('edit', facts('archived'))?.whatToDo).toBe(
    'Available here: viewing, sharing and downloading only.',
  );
});

test('a converted quote leads to its order, as far as it is known', () => {
  const link = (context: Partial<QuoteActionContext>) =>
    explainBlocked('edit', facts('converted', context))?.goTo;
  expect(link(order)).toEqual({
    label: 'Open Sales Order SO-2026-00007',
    webPath: '/sales/orders/o1',
    mobile: { screen: 'OrderDetail', params: { orderId: 'o1' } },
  });
  expect(link({ convertedOrderId: 'o1' })?.label).toBe('Open Sales Order');
  expect(link({ convertedOrderNumber: 'SO-2026-00007' })).toBeUndefined();
});
