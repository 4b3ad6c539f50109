import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { confirm } from '@/ui/asking/alerts';
import { createVendorBillFromGRN } from '../billing/billFromReceipt';
import { doubtAboutReceipt } from '../billing/earlierBills';
import type { BillableReceipt } from '../bills/billReads';
import { CreateBillSheet } from './CreateBillSheet';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'nadia' }));
jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: jest.fn() }));
jest.mock('@/ui/asking/alerts');
jest.mock('../billing/billFromReceipt', () => ({
  createVendorBillFromGRN: jest.fn(async () => ({ refused: [] })),
}));
jest.mock('../billing/earlierBills', () => ({ doubtAboutReceipt: jest.fn() }));

test('what an earlier invoice may have been for is billed only by who says so', async () => {
  const receipt = { id: 'second', grn_number: 'GRN-2' };
  render(
    <CreateBillSheet
      {...{ companyId: 'oasis', visible: true }}
      receipt={receipt as BillableReceipt}
      onClose={jest.fn()}
    />,
  );
  const press = () => act(async () => fireEvent.press(screen.getByRole('button', { name: 'Create Bill' })));
  jest.mocked(doubtAboutReceipt).mockResolvedValue('BILL-1 may have been for it.');
  await press();
  expect(confirm).toHaveBeenCalledWith('Already Billed?', 'BILL-1 may have been for it.', 'Create Bill');
  expect(createVendorBillFromGRN).not.toHaveBeenCalled();
  jest.mocked(confirm).mockResolvedValue(true);
  await press();
  expect(createVendorBillFromGRN).toHaveBeenCalledTimes(1);
});
