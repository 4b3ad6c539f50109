/*
 * Lays a close button, an optional hint and a shutter over a full-screen camera, and hands one
 * result to its caller. The shutter asks the camera for a picture through a ref, and the picture's
 * address goes to `onDone`. Closing the layer or pressing the close button gives null instead. The
 * component doesn't hide itself: the caller has to stop showing it once `onDone` is called.
 */
import Feather from '@expo/vector-icons/Feather';
import { type ReactNode, useRef } from 'react';
import { Pressable, StatusBar, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { showAlert } from '@/ui/asking/alerts';
import { Layer } from '@/ui/asking/Layer';
import { IconButton } from '@/ui/buttons/IconButton';
import { useSingleRun } from '@/ui/useSingleRun';
import { Camera } from './Camera';
import type { CameraHandle, CameraProps } from './Camera.types';

/**
 * Serves both a picture that fails and a camera that doesn't start. `onDone` isn't called, so the
 * camera stays open and the user can try again or close it.
 */
function failed(error: unknown) {
  console.error('Error taking photo:', error);
  showAlert('Error', 'Failed to take photo');
}

/**
 * `facing` and `flash` go on to the camera unchanged.
 */
interface PhotoCameraProps extends Pick<CameraProps, 'facing' | 'flash'> {
  /** From 0 to 1. */
  quality: number;
  /** Stands above the shutter. */
  hint?: string;
  /** Drawn over the picture. */
  children?: ReactNode;
  /** Gets the picture's address, or null when the camera was closed. */
  onDone: (address: string | null) => void;
}

/** The app's own camera over the whole screen, for one photo. Show it only once its permission is granted. */
export function PhotoCamera({ quality, hint, children, onDone, ...view }: PhotoCameraProps) {
  // The insets are added to the page's padding, which keeps the buttons clear of a notch or a home
  // bar while the picture still fills the screen.
  const { top, bottom } = useSafeAreaInsets();
  // React empties this ref when the camera goes. It is therefore checked again after the picture
  // has come, and a late photo or error is dropped.
  const camera = useRef<CameraHandle>(null);
  // Who has closed the camera meanwhile wants no photo.
  const [takePhoto, taking] = useSingleRun(async () =>
    camera.current?.takePicture(quality).then(
      (photo) => camera.current && onDone(photo),
      (error) => camera.current && failed(error),
    ),
  );
  return (
    <Layer animationType="none" onClose={() => onDone(null)}>
      <View style={[styles.page, { paddingTop: top + 16, paddingBottom: bottom + 32 }]}>
        <StatusBar barStyle="light-content" />
        <Camera ref={camera} {...view} style={StyleSheet.absoluteFill} onError={failed} />
        <View style={styles.close}>
          <IconButton look="quiet" icon="close" label="Close camera" onPress={() => onDone(null)} />
        </View>
        {children}
        <View style={styles.foot}>
          {hint && <Text style={styles.hint}>{hint}</Text>}
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="Take photo"
            disabled={taking}
            onPress={() => takePhoto()}
            style={styles.capture}
          >
            <Feather name="camera" size={30} color="#FFFFFF" />
          </Pressable>
        </View>
      </View>
    </Layer>
  );
}

/**
 * The camera is positioned absolutely and takes no part in the layout, so `space-between` spreads
 * just the close button, the children and the foot.
 */
const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: '#000000',
  },
  close: { alignSelf: 'flex-start', marginLeft: 16 },
  foot: { alignItems: 'center', gap: 20 },
  hint: {
    flexShrink: 1,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    fontSize: 14,
    lineHeight: 20,
    color: '#FFFFFF',
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  capture: {
    width: 80,
    height: 80,
    borderRadius: 40,
    borderWidth: 4,
    borderColor: '#FFFFFF',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#16A34A',
  },
});
