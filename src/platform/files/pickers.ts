import { getDocumentAsync } from 'expo-document-picker';
import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';
import { type Permission, permissionFrom } from '../permissions/permission';

// These serve in a browser too, through its file chooser. What they answer lies in the cache: `keepFile` makes it last.

interface PhotoOptions {
  /** From 0 to 1. */
  quality: number;
  /** Lets the user crop the picture to a square, on a phone. */
  square?: boolean;
  /** The same in any shape. */
  crop?: boolean;
}

const optionsFor = ({ quality, square, crop }: PhotoOptions): ImagePickerOptions => ({
  mediaTypes: ['images'],
  quality,
  ...(crop && { allowsEditing: true }),
  ...(square && { allowsEditing: true, aspect: [1, 1] }),
});

/** Asks for the camera and opens the phone's own. There is no address when it was refused or the user cancelled. */
export async function takePhoto(
  options: PhotoOptions,
): Promise<{ permission: Permission; address: string | null }> {
  const permission = permissionFrom(await requestCameraPermissionsAsync());
  if (permission !== 'granted') return { permission, address: null };
  const { assets } = await launchCameraAsync(optionsFor(options));
  return { permission, address: assets?.[0]?.uri ?? null };
}

/** The address of a picture from the library, which needs no permission; null when the user cancelled. */
export async function choosePhoto(options: PhotoOptions): Promise<string | null> {
  const { assets } = await launchImageLibraryAsync(optionsFor(options));
  return assets?.[0]?.uri ?? null;
}

export interface ChosenDocument {
  address: string;
  name: string;
  size?: number;
  mimeType?: string;
}

/** One file of these types, such as "application/pdf" or "image/*"; null when the user cancelled. */
export async function chooseDocument(types: string[]): Promise<ChosenDocument | null> {
  const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: true, base64: false });
  const file = assets?.[0];
  if (!file) return null;
  return { address: file.uri, name: file.name, size: file.size, mimeType: file.mimeType || undefined };
}
