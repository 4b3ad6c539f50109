/*
 * Checks when the line form asks before saving and when it saves straight away. Each test renders
 * the form with a hand-made line, presses its buttons by their text, and looks at the mocked alert
 * and the `onSaved` callback. The backend, navigation and alerts are replaced, while the decision
 * rules in `decisions` run for real.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/ui/asking/alerts';
import type { LineForQA } from './decisions';
import { completeGRNItemInspection } from './inspection';
import { LineEditor } from './LineEditor';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'tariq' }));
// An empty object is enough, as no test here presses the button that navigates.
jest.mock('@/app/navigation/navigation', () => ({ useAppNavigation: () => ({}) }));
// Mocked without a factory, so `showAlert` records its arguments and shows nothing. A test answers
// a question by calling a button's `onPress` itself.
jest.mock('@/ui/asking/alerts');
// Returns undefined, which the form awaits as a successful save.
jest.mock('./inspection', () => ({ completeGRNItemInspection: jest.fn() }));

test('whoever has adjusted the stock and opens the inspection again can save it at the first question', async () => {
  // The line has only the fields this path reads, hence the cast. Failing all 10 takes the
  // accepted quantity from 10 to 0, and that change is what raises the question.
  const line = { received_qty: 10, accepted_qty: 10, receipt: { status: 'pending_qc' } } as LineForQA;
  const onSaved = jest.fn();
  render(<LineEditor line={line} onSaved={onSaved} />);
  // The order matters: the reason chips appear only once a quantity is rejected, so "Fail all" has
  // to come before "Defective".
  for (const name of ['Fail all', 'Defective', 'Complete Inspection'])
    fireEvent.press(screen.getByText(name));
  const [title, , buttons] = jest.mocked(showAlert).mock.lastCall ?? [];
  expect(title).toBe('Stock adjustment required');
  expect(completeGRNItemInspection).not.toHaveBeenCalled();
  // The button starts the save without returning its promise. The async `act` lets that work
  // finish before the callback is checked.
  await act(async () => buttons?.find(({ text }) => text === 'Adjusted — Save')?.onPress?.());
  expect(onSaved).toHaveBeenCalledWith(expect.objectContaining({ accepted_qty: 0, qa_status: 'failed' }));
});

// Passing all raises the accepted quantity from the billed 8 to 10, which the approved and billed
// receipt does not allow.
test('whoever accepts more than the bill is for is told so', () => {
  const receipt = { status: 'approved', vendor_bill_id: 'bill' };
  render(
    <LineEditor line={{ received_qty: 10, accepted_qty: 8, receipt } as LineForQA} onSaved={jest.fn()} />,
  );
  for (const name of ['Pass all', 'Complete Inspection']) fireEvent.press(screen.getByText(name));
  expect(showAlert).toHaveBeenLastCalledWith('Already billed', expect.anything());
});

// The line arrives with the storekeeper's counts but still `pending`. Accepting 4.4 of 5.5 must
// come out as partial and 0 of 6 as failed, with no further input.
test.each([
  ['partial', 5.5, 4.4, 'Wet on one side'],
  ['failed', 6, 0, 'Defective'],
])(
  'who agrees with the storekeeper, whose line is then "%s", has nothing to choose',
  async (qa_status, received_qty, accepted_qty, rejection_reason) => {
    // The tests share this mock and those above have called it, so old calls must go before
    // checking that there were none.
    jest.mocked(showAlert).mockClear();
    // Used both as input and as expected result, since agreeing must leave the quantities and the
    // reason as they were.
    const counts = { received_qty, accepted_qty, rejection_reason };
    const line = { ...counts, qa_status: 'pending', receipt: { status: 'pending_qc' } } as LineForQA;
    const onSaved = jest.fn();
    render(<LineEditor line={line} onSaved={onSaved} />);
    expect(screen.getByRole('button', { name: rejection_reason })).toBeSelected();
    await act(async () => fireEvent.press(screen.getByText('Complete Inspection')));
    expect(showAlert).not.toHaveBeenCalled();
    expect(onSaved).toHaveBeenCalledWith(expect.objectContaining({ ...counts, qa_status }));
  },
);
