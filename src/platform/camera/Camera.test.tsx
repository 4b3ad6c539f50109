import { act, render } from '@testing-library/react-native';
import type { CameraViewProps } from 'expo-camera';
import { useEffect, useRef, useState } from 'react';
import { Camera } from './Camera';
import type { CodeFormat } from './Camera.types';

/** The one camera that is open. */
let mockOpen: { reads: (format: CodeFormat) => boolean; tell: CameraViewProps['onBarcodeScanned'] } | null;
let mockStarts = 0;

/**
 * Like Android's camera: it opens when React begins to draw it, reads the formats of that moment, starts anew when the listener comes or
 * goes, and closes every other camera when it goes itself.
 */
function MockCamera({ barcodeScannerSettings, onBarcodeScanned: tell }: CameraViewProps) {
  const [camera] = useState(() => {
    const formats = barcodeScannerSettings?.barcodeTypes;
    mockOpen = { reads: (format) => !!formats?.includes(format), tell };
    return mockOpen;
  });
  camera.tell = tell;
  const listens = useRef<boolean>(undefined);
  useEffect(() => {
    if (listens.current !== !!tell) mockStarts++;
    listens.current = !!tell;
  });
  useEffect(
    () => () => {
      mockOpen = null;
    },
    [],
  );
  return null;
}
jest.mock('expo-camera', () => ({ CameraView: MockCamera }));

const heard = jest.fn();
const draw = () => act(() => jest.runAllTimers());

/** Holds a code before the phone and tells what the app heard of it. */
function show(type: CodeFormat) {
  heard.mockClear();
  const code = { type, data: '6291041500213', raw: '', cornerPoints: [] };
  if (mockOpen?.reads(type))
    mockOpen.tell?.({ ...code, bounds: { origin: { x: 0, y: 0 }, size: { width: 0, height: 0 } } });
  return heard.mock.calls.map(([{ format }]) => format);
}

beforeEach(() => {
  jest.useFakeTimers();
  mockStarts = 0;
});

test('the camera reads the formats that are wanted last, and goes on while the reading pauses', () => {
  const { rerender } = render(<Camera formats={['qr']} onCode={heard} />);
  draw();
  expect(show('ean13')).toEqual([]);
  rerender(<Camera formats={['ean13', 'ean8']} onCode={heard} />);
  draw();
  expect(show('ean13')).toEqual(['ean13']);

  rerender(<Camera formats={['ean13', 'ean8']} />);
  expect(show('ean13')).toEqual([]);
  rerender(<Camera formats={['ean13', 'ean8']} onCode={heard} />);
  expect(show('ean13')).toEqual(['ean13']);
  expect(mockStarts).toBe(2);
});

test('a camera reads although it comes as another one goes', () => {
  const { rerender } = render(<Camera key="document" />);
  draw();
  rerender(<Camera key="scanner" formats={['qr']} onCode={heard} />);
  draw();
  expect(show('qr')).toEqual(['qr']);
});
