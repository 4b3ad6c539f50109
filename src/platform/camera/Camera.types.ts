import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type CodeFormat = 'qr' | 'ean13' | 'ean8' | 'code128' | 'code39' | 'code93' | 'upc_a' | 'upc_e';

export interface Code {
  text: string;
  format: CodeFormat;
}

export interface CameraHandle {
  /** The address of a JPEG of what the camera sees, at a quality from 0 to 1. Fails while there is no picture. */
  takePicture(quality: number): Promise<string>;
}

/** Show the camera only once its permission is granted. Overlays are its siblings, not its children. */
export interface CameraProps {
  ref?: Ref<CameraHandle>;
  style?: StyleProp<ViewStyle>;
  facing?: 'back' | 'front';
  torch?: boolean;
  /** For stills; a browser has none. */
  flash?: 'auto' | 'on' | 'off';
  formats?: readonly CodeFormat[];
  /** Called again and again while a code is in view. Leave it out to pause the reading. */
  onCode?: (code: Code) => void;
  /** The camera could not be started. */
  onError?: (error: Error) => void;
}
