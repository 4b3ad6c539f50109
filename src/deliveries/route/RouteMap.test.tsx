/*
 * Renders the map three times with changed stops and reads back each pin's text and colour. The
 * shop's position and the route line are mocked away and no driver is passed, so the stops' own
 * pins are the only markers in the lists compared here.
 */
import { act, render, screen } from '@testing-library/react-native';
import { createElement } from 'react';
import { shapesIn } from '@/platform/map/shapes';
import { RouteMap } from './RouteMap';
import type { RouteStop } from './routeStops';

jest.mock('@/app/backend/client', () => ({}));
jest.mock('./usePositions', () => ({ useShopPosition: () => undefined }));
jest.mock('./useRouteLine', () => ({ useRouteLine: () => ({ line: [] }) }));
jest.mock('@expo/vector-icons/Feather', () => 'Icon');

/**
 * Each id gives its own latitude, 26 for stop 1 and 27 for stop 2, so every stop has a position
 * and gets a pin.
 */
const stop = (id: number, status: RouteStop['status'] = 'pending') =>
  ({
    id: `${id}`,
    route_sequence: id,
    status,
    customer_lat: 25 + id,
    customer_lng: 55,
  }) as unknown as RouteStop;

/** As the driver sees them. */
const pins = () =>
  screen
    .UNSAFE_getAllByType('Marker' as never)
    .flatMap(({ props }) => shapesIn(createElement('Marker', props)).markers)
    .map(({ label, color }) => `${label} ${color}`);

test("a stop's pin shows that it is done, that it comes next, and the number that the dispatcher gives it later", () => {
  jest.useFakeTimers();
  const route = (first: RouteStop, second: RouteStop, current: RouteStop) => (
    <RouteMap stops={[first, second]} current={current} />
  );
  const next = stop(2);
  const { rerender } = render(route(stop(1), next, stop(1)));
  act(() => jest.advanceTimersByTime(100));
  expect(pins()).toEqual(['1 #3B82F6', '2 #9CA3AF']);
  rerender(route(stop(1, 'delivered'), next, next));
  expect(pins()).toEqual(['✓ #10B981', '2 #3B82F6']);
  // Only the number changes here: the id and the colour stay, so the pin must be redrawn because
  // of its label alone.
  const moved = { ...next, route_sequence: 3 };
  rerender(route(stop(1, 'delivered'), moved, moved));
  expect(pins()).toEqual(['✓ #10B981', '3 #3B82F6']);
});
