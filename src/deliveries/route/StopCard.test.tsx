/*
 * Checks which cards of the list offer buttons when none of them is the current stop.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { View } from 'react-native';
import type { RouteStop } from './routeStops';
import { StopCard } from './StopCard';
import type { StopActions } from './useStopActions';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('@expo/vector-icons/Feather', () => 'Icon');

test('beside the current stop a driver can deliver his others that are under way', () => {
  const stop = (id: string, driver_id: string, status: string) => ({ id, driver_id, status }) as RouteStop;
  const current = stop('first', 'bilal', 'pending');
  const started = stop('started', 'bilal', 'in_transit');
  const deliver = jest.fn();
  const isOwn = ({ driver_id }: RouteStop) => driver_id === 'bilal';
  const actions = { deliver, isOwn } as unknown as StopActions;
  // Only the first card qualifies: the second is his own but still pending, and the third is under
  // way but belongs to a colleague.
  const others = [started, stop('later', 'bilal', 'pending'), stop("a colleague's", 'imran', 'in_transit')];
  const cards = others.map((one) => <StopCard key={one.id} stop={one} current={current} actions={actions} />);
  render(<View>{cards}</View>);
  fireEvent.press(screen.getByLabelText('Deliver'));
  // The whole stop is handed over, not just its id. The lookup by label above also fails if a
  // second Deliver button appears.
  expect(deliver).toHaveBeenCalledWith(started);
  // Navigate comes with every set of buttons, so counting it proves that the other two cards have
  // none.
  expect(screen.getAllByLabelText('Navigate')).toHaveLength(1);
});
