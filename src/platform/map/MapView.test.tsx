import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Text, View } from 'react-native';
import * as phoneMaps from 'react-native-maps';
import * as build from '../build';
import { Circle, MapView, Marker, Polyline } from './MapView';
import { firstView } from './mapPage';
import { loadNativeMap } from './nativeMap';
import { shapesIn } from './shapes';

// So the service that looks addresses up has a key too.
jest.mock('@/app/settings', () => ({ setting: () => 'set' }));

afterEach(jest.restoreAllMocks);

const at = (latitude: number, longitude = 55) => ({ latitude, longitude });
const pin = (label: string | number) => (
  <View style={[{ backgroundColor: 'blue' }, { backgroundColor: 'red' }]}>
    <Text>{label}</Text>
  </View>
);
const Crash = () => {
  throw new Error('No map here');
};

test('the page map reads its shapes from the children and leaves out what has no place', () => {
  const children = [
    false,
    [
      <Marker key="stop" coordinate={at(25)}>
        {pin(3)}
      </Marker>,
      <Marker key="nowhere" coordinate={at(0)} />,
      <Marker key="plain" coordinate={at(26)} />,
    ],
    <Polyline key="one" coordinates={[at(1), at(2, 0)]} />,
    <Polyline key="two" coordinates={[at(3)]} />,
    <Circle key="fence" center={at(25)} radius={80} fillOpacity={0} />,
    <Circle key="none" center={at(25)} radius={0} />,
  ];
  expect(shapesIn(children)).toEqual({
    markers: [
      { lat: 25, lng: 55, label: '3', color: 'red' },
      { lat: 26, lng: 55 },
    ],
    line: [
      { lat: 1, lng: 55 },
      { lat: 3, lng: 55 },
    ],
    circles: [{ lat: 25, lng: 55, radius: 80, fillOpacity: 0 }],
  });
});

test.each([
  [0.005, 17],
  [0.01, 16],
  [0, 13],
])('a span of %d opens at zoom %d', (latitudeDelta, zoom) => {
  expect(firstView({ ...at(25), latitudeDelta, longitudeDelta: 1 }).zoom).toBe(zoom);
});

test("the phone's map loads only where the build has a key for it", () => {
  expect(loadNativeMap().default).toBeDefined();
  jest.replaceProperty(build, 'hasMapKey', false);
  expect(loadNativeMap()).toEqual({});
});

test("the phone's map gets its padding once it is ready, and has a change before then kept from it", async () => {
  const map = (top: number) => (
    <MapView mapPadding={{ top, right: 0, bottom: 0, left: 0 }}>
      <Marker coordinate={at(25)} title="Shop" />
    </MapView>
  );
  const { rerender, UNSAFE_getByType } = render(map(0));
  rerender(map(80));
  await waitFor(() => UNSAFE_getByType(Marker));
  expect(UNSAFE_getByType(phoneMaps.default).props.mapPadding.top).toBe(80);
});

test('a crashed map gives way to a page that fetches no code, follows no link and keeps a label as text', async () => {
  for (const level of ['warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  const ready = jest.fn();
  render(
    <MapView onMapReady={ready}>
      <Marker coordinate={at(25)}>{pin('</script><script>steal()')}</Marker>
      <Crash />
    </MapView>,
  );
  const page = await screen.findByLabelText('Map');
  expect(console.warn).toHaveBeenCalledWith(expect.stringContaining('Native map crashed'), 'No map here');
  const { html, baseUrl } = page.props.source;
  expect(html).toContain('latLngBounds=');
  expect(html.match(/<\/?script[^>]*>/g)).toEqual(['<script>', '</script>', '<script>', '</script>']);
  expect(page.props.onShouldStartLoadWithRequest({ url: baseUrl })).toBe(true);
  expect(page.props.onShouldStartLoadWithRequest({ url: 'https://elsewhere.example/' })).toBe(false);

  ready.mockClear();
  for (const data of ['no JSON', 'null', '{"type":"userLocation"}', '{"type":"mapReady"}'])
    fireEvent(page, 'message', { nativeEvent: { data } });
  expect(ready).toHaveBeenCalledTimes(1);
});
