/*
 * Reads or requests the camera permission through Expo, and has `permissionFrom` turn either
 * response into the app's own `Permission`.
 */
import { Camera } from 'expo-camera';
import { type Permission, permissionFrom } from '../permissions/permission';

/** As it stands, without asking the user. */
export const cameraPermission = async (): Promise<Permission> =>
  permissionFrom(await Camera.getCameraPermissionsAsync());

export const askForCamera = async (): Promise<Permission> =>
  permissionFrom(await Camera.requestCameraPermissionsAsync());
