import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/ui/asking/alerts';
import type { LineForQA } from './decisions';
import { completeGRNItemInspection } from './inspection';
import { LineEditor } from './LineEditor';

jest.mock('@/app/backend/client', () => ({ getCurrentUserId: () => 'tariq' }));
jest.mock('@/app/navigation/navigation', () => ({ useAppNavigation: () => ({}) }));
jest.mock('@/ui/asking/alerts');
jest.mock('./inspection', () => ({ completeGRNItemInspection: jest.fn() }));

test('whoever has adjusted the stock and opens the inspection again can save it at the first question', async () => {
  const line = { received_qty: 10, accepted_qty: 10, receipt: { status: 'pending_qc' } } as LineForQA;
  const onSaved = jest.fn();
  render(<LineEditor line={line} onSaved={onSaved} />);
  for (const name of ['Fail all', 'Defective', 'Complete Inspection'])
    fireEvent.press(screen.getByText(name));
  const [title, , buttons] = jest.mocked(showAlert).mock.lastCall ?? [];
  expect(title).toBe('Stock adjustment required');
  expect(completeGRNItemInspection).not.toHaveBeenCalled();
  await act(async () => buttons?.find(({ text }) => text === 'Adjusted — Save')?.onPress?.());
  expect(onSaved).toHaveBeenCalledWith(expect.objectContaining({ accepted_qty: 0, qa_status: 'failed' }));
});
