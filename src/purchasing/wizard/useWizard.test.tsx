/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"customExportConditions": ["require", "react-native"]}
 */
import { cutNetwork, hurryRetries } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { act, renderHook } from '@testing-library/react-native';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { confirm } from '@/ui/asking/alerts';
import { createGoodsReceipt } from '../receipts/receipts';
import { loadReceiveFlow } from './flowData';
import { openReceiving } from './testRows';
import { useWizard } from './useWizard';

// The mocked `confirm` gives undefined until a test sets an answer, which counts as not agreeing.
jest.mock('@/ui/asking/alerts');

test('whoever begins a receipt is told of one that was begun since the order was opened, unless it is the form’s own', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
  const { companyId, userId, main, orderId, order: place, rows } = await openReceiving();
  // A receipt of a different order in the same warehouse. It must not set off the warning.
  const another = { purchase_order_id: await place(), supplier_id: null, warehouse_id: main };
  await createGoodsReceipt(companyId, userId, another);
  const order = { ...(await loadReceiveFlow(companyId, { poId: orderId })), poWarehouseId: main };
  // Two forms that start from the same loaded order, so neither knows of a receipt that the other
  // begins.
  const [tariq, colleague] = [1, 2].map(() => renderHook(() => useWizard(companyId, userId, order)).result);
  const begin = (form = tariq) => act(async () => form?.current.start());

  // The receipt is stored, but the first form never gets the answer. Its second try must recognise
  // that receipt as its own: it moves on to step 1 and asks nothing.
  const network = cutNetwork('before its answer arrives', (request) => request === 'POST rpc/commit_writes');
  await begin();
  network.restore();
  await begin();
  expect(tariq?.current.step).toBe(1);
  expect(confirm).not.toHaveBeenCalled();

  // Moves the receipts two days back, so the warning that follows can't depend on the receipt
  // being recent.
  await sql('update goods_receipts set receipt_date = receipt_date - 2');
  await begin(colleague);
  const [begun] = (await rows('goods_receipts')).filter((receipt) => receipt.purchase_order_id === orderId);
  const told = expect.stringContaining(`${begun?.grn_number} was begun for this order`);
  expect(confirm).toHaveBeenCalledWith('Already Counted?', told, 'Start Another');
  // Still the one for the other order and the first form's own, as the colleague hasn't agreed to
  // start another.
  expect(await rows('goods_receipts')).toHaveLength(2);
  // Changes the order after the colleague's form was loaded. Once the colleague agrees, the lines
  // must show the new state: 10 ordered − 4 received = 6 remaining.
  await sql('update purchase_order_items set received_quantity = 4 where purchase_order_id = $1', [orderId]);
  jest.mocked(confirm).mockResolvedValue(true);
  await begin(colleague);
  expect(await rows('goods_receipts')).toHaveLength(3);
  const lines = () => colleague?.current.lines ?? [];
  expect(lines()[0]).toMatchObject({ previouslyReceived: 4, remaining: 6 });

  // Whoever goes back a step keeps what is counted.
  const [line] = lines();
  // Counts 2, goes back and begins again. The same receipt must be taken up with its count, not
  // with freshly loaded lines.
  await act(async () => line && colleague?.current.edit(line, (held) => ({ ...held, received: 2 })));
  await act(async () => colleague?.current.stepBack?.());
  await begin(colleague);
  expect(lines()[0]?.received).toBe(2);
});

test('whoever begins a receipt is told of the goods that a colleague has received since yesterday', async () => {
  const { companyId, userId, main, orderId } = await openReceiving();
  // Creates a receipt dated the given number of days ago. The status is then set directly in the
  // database, without going through the receiving steps.
  const receive = async (daysAgo: number, status = 'partial') => {
    const receipt_date = shiftIsoDate(tenantToday(), -daysAgo);
    const goods = { purchase_order_id: orderId, warehouse_id: main, receipt_date };
    const receipt = await createGoodsReceipt(companyId, userId, goods);
    await sql('update goods_receipts set status = $2 where id = $1', [receipt.id, status]);
    return receipt.grn_number;
  };
  // Loaded before any receipt exists, so all three that follow are news to this form.
  const order = { ...(await loadReceiveFlow(companyId, { poId: orderId })), poWarehouseId: main };
  const { result } = renderHook(() => useWizard(companyId, userId, order));
  // Only this one may be named. The one from two days ago is too old, and today's is rejected, so
  // it has brought nothing into stock.
  const latest = await receive(1);
  await receive(2);
  await receive(0, 'rejected');
  await act(async () => result.current.start());
  const told = `${latest} has brought goods of this order into stock since yesterday. Start another receipt only for pieces that no other receipt brings into stock.`;
  expect(confirm).toHaveBeenLastCalledWith('Already Counted?', told, 'Start Another');
});
