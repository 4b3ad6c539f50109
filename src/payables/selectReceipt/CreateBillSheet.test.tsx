import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { afterLateTaps, confirm } from '@/ui/asking/alerts';
import { choose } from '@/ui/asking/ChoiceSheet';
import { readAgain } from '@/ui/read/readAgain';
import { createVendorBillFromGRN } from '../billing/billFromReceipt';
import { earlierBillsForReceipt } from '../billing/earlierBills';
import { tieReceipt } from '../billing/tieToBill';
import type { BillableReceipt } from '../bills/billReads';
import type { VendorBillRecord } from '../records';
import { CreateBillSheet } from './CreateBillSheet';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'nadia' }));
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: jest.fn() }));
jest.mock('@/ui/asking/alerts');
jest.mock('@/ui/asking/ChoiceSheet');
jest.mock('@/ui/read/readAgain');
jest.mock('../billing/billFromReceipt', () => ({
  createVendorBillFromGRN: jest.fn(async () => ({ refused: [] })),
}));
jest.mock('../billing/earlierBills');
jest.mock('../billing/tieToBill');

test('what an earlier invoice may have been for is billed only by who says so', async () => {
  const receipt = { id: 'second', grn_number: 'GRN-2', total_amount: 525 } as BillableReceipt;
  const bill = {
    ...{ bill_number: 'BILL-7', supplier_invoice_number: 'INV-1043', bill_date: '2026-12-24' },
    ...{ total_amount: 525, currency: 'AED', status: 'pending_approval' },
  } as VendorBillRecord;
  const onClose = jest.fn();
  render(<CreateBillSheet {...{ companyId: 'oasis', visible: true, receipt, onClose }} />);
  jest
    .mocked(earlierBillsForReceipt)
    .mockResolvedValue([
      bill,
      { ...bill, bill_number: 'BILL-6', total_amount: 105 },
      { ...bill, bill_number: 'BILL-5', total_amount: 143, currency: 'USD' },
    ]);
  /** Presses "Create Bill", and this row of the question. */
  async function answer(label: string) {
    jest.mocked(choose).mockImplementationOnce(async ({ options }) => {
      expect(afterLateTaps).toHaveBeenCalled();
      expect(options.map((option) => option.label.replace(/\s/g, ' '))).toEqual([
        'No, create a bill for AED 525.00',
        'Yes, as BILL-7 of Dec 24 (INV-1043, AED 525.00)',
        'Yes, a part: BILL-6 of Dec 24 (INV-1043, AED 105.00)',
        'Yes, as BILL-5 of Dec 24 (INV-1043, USD 143.00)',
      ]);
      return options.find((option) => option.label.startsWith(label))?.value ?? null;
    });
    await act(async () => fireEvent.press(screen.getByRole('button', { name: 'Create Bill' })));
    return [tieReceipt, createVendorBillFromGRN].map((write) => jest.mocked(write).mock.calls.length);
  }
  expect(await answer('Cancel')).toEqual([0, 0]);
  expect(await answer('Yes')).toEqual([0, 0]);
  expect(confirm).toHaveBeenCalledWith(
    'Billed as BILL-7?',
    'GRN-2 gets no bill of its own then. Once BILL-7 is approved, this cannot be undone.',
    'Yes',
  );
  expect(await answer('Yes, a part')).toEqual([0, 0]);
  const forTheRest = expect.stringContaining("Scan the supplier's invoice for the rest");
  expect(confirm).toHaveBeenLastCalledWith('Billed in part as BILL-6?', forTheRest, 'Yes');
  expect(readAgain).not.toHaveBeenCalled();
  jest.mocked(confirm).mockResolvedValue(true);
  jest
    .mocked(tieReceipt)
    .mockRejectedValueOnce(new Error('BILL-7 has changed meanwhile.'))
    .mockResolvedValue();
  expect(await answer('Yes')).toEqual([1, 0]);
  expect([jest.mocked(readAgain).mock.calls.length, onClose.mock.calls.length]).toEqual([1, 0]);
  expect(await answer('Yes')).toEqual([2, 0]);
  expect([jest.mocked(readAgain).mock.calls.length, onClose.mock.calls.length]).toEqual([2, 1]);
  expect(tieReceipt).toHaveBeenCalledWith(receipt, bill);
  expect(await answer('No')).toEqual([2, 1]);
});
