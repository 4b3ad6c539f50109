/*
 * Checks the photo card inside a real sheet, with the camera, the alerts and the icons replaced. A
 * small form owns the photo list, so a taken photo shows up as a remove button, and an open camera
 * as its shutter button. The tests open the camera through pressAdd, and those that take a picture
 * get back a function that decides when and how the shot ends.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { showAlert } from '@/ui/asking/alerts';
import { FullSheet } from '@/ui/asking/FullSheet';
import { PhotoProof } from './PhotoProof';

/**
 * Serves as both the permission answer and the camera's handle. The "mock" prefix matters: Jest
 * lifts jest.mock calls above the imports and lets their factories use outer variables named this
 * way.
 */
const mockCamera = { granted: true, takePictureAsync: jest.fn() };
jest.mock('expo-camera', () => ({
  // Takes ref as an ordinary prop and fills it with mockCamera, so a call on the camera's ref
  // reaches the mocked takePictureAsync.
  CameraView({ ref, ...props }: { ref: React.Ref<object> }) {
    const { createElement, useImperativeHandle } = jest.requireActual('react');
    useImperativeHandle(ref, () => mockCamera);
    return createElement('CameraView', { testID: 'camera', ...props });
  },
  Camera: { requestCameraPermissionsAsync: async () => mockCamera },
}));
jest.mock('@/ui/asking/alerts');
jest.mock('@expo/vector-icons/Feather', () => 'Icon');
jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');

const closeForm = jest.fn();

function Form() {
  const [photos, setPhotos] = useState<string[]>([]);
  return (
    <FullSheet title="Proof" onClose={closeForm}>
      <PhotoProof photos={photos} tag="Optional" addLabel="Add" onChange={setPhotos} />
    </FullSheet>
  );
}

/**
 * The async act lets the permission promise settle, so the camera or the alert is there when this
 * returns.
 */
async function pressAdd(granted: boolean) {
  mockCamera.granted = granted;
  render(<Form />);
  await act(async () => fireEvent.press(screen.getByLabelText('Add')));
}

/** Presses the shutter twice while the camera still starts, when Android would never answer it. */
async function pressShutter() {
  // Keeps the resolver of the pending shot. Resolving with a promise adopts its outcome, so the
  // same function can deliver a picture or a failure.
  let finish = (_: Promise<object>) => {};
  mockCamera.takePictureAsync.mockReset().mockReturnValue(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  for (const _ of ['tap', 'tap'])
    await act(async () => void fireEvent.press(screen.getByLabelText('Take photo')));
  // Both taps came before the camera was ready and must not have reached it yet; the shot is
  // expected after cameraReady.
  expect(mockCamera.takePictureAsync).not.toHaveBeenCalled();
  const camera = await screen.findByTestId('camera');
  await act(async () => void fireEvent(camera, 'cameraReady'));
  return (picture: Promise<object>) => act(async () => finish(picture));
}

test('the photo is taken over the form, once for two taps', async () => {
  await pressAdd(true);
  const finish = await pressShutter();
  await finish(Promise.resolve({ uri: 'file:///sofa.jpg' }));
  // Compares the whole list of calls, so a second shot from the second tap would fail here.
  expect(mockCamera.takePictureAsync.mock.calls).toEqual([[{ quality: 0.7 }]]);
  expect(screen.getAllByLabelText(/Remove photo/)).toHaveLength(1);
  expect(screen.queryByLabelText('Take photo')).toBeNull();
});

test("the phone's back button closes the camera and not the form", async () => {
  await pressAdd(true);
  // Fired on an element inside the camera, from where the event climbs to the nearest handler;
  // closeForm shows whether the sheet around it was hit instead.
  fireEvent(screen.getByLabelText('Take photo'), 'requestClose');
  expect(screen.queryByLabelText('Take photo')).toBeNull();
  expect(closeForm).not.toHaveBeenCalled();
});

// The pictures are made by functions, so the rejected promise comes into being only when it is
// handed over and not while the table is built.
test.each([
  ['a late photo', () => Promise.resolve({ uri: 'file:///shoe.jpg' })],
  ['its failure', () => Promise.reject(new Error('Failed to capture image'))],
])('who closes the camera after the shutter hears no more of %s', async (_, picture) => {
  await pressAdd(true);
  const finish = await pressShutter();
  fireEvent.press(screen.getByLabelText('Close camera'));
  await finish(picture());
  expect(screen.queryByLabelText(/Remove photo/)).toBeNull();
  expect(showAlert).not.toHaveBeenCalled();
});

test('a refused camera is told and not opened', async () => {
  await pressAdd(false);
  expect(showAlert).toHaveBeenCalledWith('Permission Required', 'Camera permission is needed to take photos');
  expect(screen.queryByLabelText('Take photo')).toBeNull();
});
