/*
 * Answers for the camera permission in a browser, where asking means opening the camera for a
 * moment.
 */
import { browserPermission } from '../permissions/browserPermission';
import type * as Native from './cameraPermission';

export const cameraPermission: typeof Native.cameraPermission = () => browserPermission('camera');

/** A browser asks when a camera is opened. */
export const askForCamera: typeof Native.askForCamera = async () => {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true });
    // A track left running would keep the camera in use.
    for (const track of stream.getTracks()) track.stop();
    return 'granted';
  } catch {
    return (await cameraPermission()) === 'blocked' ? 'blocked' : 'refused';
  }
};
