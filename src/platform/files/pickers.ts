import { getDocumentAsync } from 'expo-document-picker';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import {
  type ImagePickerAsset,
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';
import { type Permission, permissionFrom } from '../permissions/permission';

// These serve in a browser too, through its file chooser. What they answer lies in the cache: `keepFile` makes it last.

export interface PhotoOptions {
  /** From 0 to 1. */
  quality: number;
  /** Lets the user crop the picture to a square, on a phone. */
  square?: boolean;
  /** The same in any shape. */
  crop?: boolean;
  /** In pixels. A wider picture is made smaller. */
  maxWidth?: number;
  /** Called at once with the picture as it was picked, since a smaller copy takes seconds. */
  onPicked?: (address: string) => void;
}

const optionsFor = ({ quality, square, crop }: PhotoOptions): ImagePickerOptions => ({
  mediaTypes: ['images'],
  quality,
  ...(crop && { allowsEditing: true }),
  ...(square && { allowsEditing: true, aspect: [1, 1] }),
});

/** Others could lose their transparency. */
const RESIZABLE: Partial<Record<string, SaveFormat>> = {
  'image/jpeg': SaveFormat.JPEG,
  'image/png': SaveFormat.PNG,
};

/** The address of the picture, or of a copy that is no wider than asked for. If none can be made, the picture keeps its size. */
async function addressOf(
  picture: ImagePickerAsset | undefined,
  { maxWidth = Infinity, quality, onPicked }: PhotoOptions,
): Promise<string | null> {
  if (!picture) return null;
  onPicked?.(picture.uri);
  const format = RESIZABLE[picture.mimeType ?? ''];
  if (!format || picture.width <= maxWidth) return picture.uri;
  try {
    const resizing = ImageManipulator.manipulate(picture.uri).resize({ width: maxWidth });
    const resized = await resizing.renderAsync();
    const { uri } = await resized.saveAsync({ format, compress: quality });
    // Each holds a picture in memory.
    for (const used of [resizing, resized]) used.release();
    return uri;
  } catch (error) {
    console.warn('The picture keeps its size:', error);
    return picture.uri;
  }
}

/** Asks for the camera and opens the phone's own. There is no address when it was refused or the user cancelled. */
export async function takePhoto(
  options: PhotoOptions,
): Promise<{ permission: Permission; address: string | null }> {
  const permission = permissionFrom(await requestCameraPermissionsAsync());
  if (permission !== 'granted') return { permission, address: null };
  const { assets } = await launchCameraAsync(optionsFor(options));
  return { permission, address: await addressOf(assets?.[0], options) };
}

/** The address of a picture from the library, which needs no permission; null when the user cancelled. */
export async function choosePhoto(options: PhotoOptions): Promise<string | null> {
  const { assets } = await launchImageLibraryAsync(optionsFor(options));
  return addressOf(assets?.[0], options);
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
