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

/** Takes one picture of a code and tells what the app heard of it. */
function read(type: CodeFormat, data: string) {
  heard.mockClear();
  const code = { type, data, raw: '', cornerPoints: [] };
  if (mockOpen?.reads(type))
    mockOpen.tell?.({ ...code, bounds: { origin: { x: 0, y: 0 }, size: { width: 0, height: 0 } } });
  return heard.mock.calls.map(([{ format }]) => format);
}

/** Holds a code before the phone, which takes picture after picture, and tells what the app heard of the last. */
function show(type: CodeFormat) {
  read(type, '6291041500213');
  return read(type, '6291041500213');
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

test('a barcode that is misread in one picture does not count, and a QR code counts at once', () => {
  render(<Camera formats={['qr', 'ean13']} onCode={heard} />);
  draw();
  const pictures = ['6291041500213', '6291041500282', '6291041500213', '6291041500213'];
  expect(pictures.map((text) => read('ean13', text))).toEqual([[], [], [], ['ean13']]);
  expect(read('qr', 'chair')).toEqual(['qr']);
});
