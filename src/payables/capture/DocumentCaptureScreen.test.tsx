/*
 * Checks that the capture screen moves from the permission notice to the camera once access is
 * granted.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { DocumentCaptureScreen } from './DocumentCaptureScreen';

jest.mock('@/app/navigation/useLeaveScreen', () => ({ useLeaveScreen: () => jest.fn() }));
// The first check answers refused and asking answers granted, so only the press can bring up the
// camera.
jest.mock('@/platform/camera/cameraPermission', () => ({
  cameraPermission: async () => 'refused',
  askForCamera: async () => 'granted',
}));
jest.mock('./useUpload', () => ({ useUpload: () => ({}) }));

test('who has not allowed the camera yet does so by a press, and can photograph', async () => {
  render(<DocumentCaptureScreen />);
  fireEvent.press(await screen.findByText('Grant Permission'));
  await screen.findByLabelText('Take photo');
});
