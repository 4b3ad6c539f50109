/*
 * Renders the due date and matches its whole text, so an hour added after the year would fail.
 */
import { render, screen } from '@testing-library/react-native';
import { NotificationFacts } from './NotificationFacts';

test('a due date without a time is that day, and gets no hour', () => {
  render(<NotificationFacts context={{ entityType: 'invoice', entityId: '1', dueDate: '2026-03-02' }} />);
  expect(screen.getByText('Monday, March 2, 2026')).toBeTruthy();
});
