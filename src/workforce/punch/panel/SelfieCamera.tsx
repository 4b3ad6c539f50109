import Feather from '@expo/vector-icons/Feather';
import { useRef } from 'react';
import { Pressable, StatusBar, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Camera } from '@/platform/camera/Camera';
import type { CameraHandle } from '@/platform/camera/Camera.types';
import { showAlert } from '@/ui/asking/alerts';
import { Layer } from '@/ui/asking/Layer';
import { IconButton } from '@/ui/buttons/IconButton';
import { useSingleRun } from '@/ui/useSingleRun';
import { workforceStyles } from '@/workforce/workforceStyles';

function failed(error: unknown) {
  console.error('Error taking photo:', error);
  showAlert('Error', 'Failed to take photo');
}

/**
 * The full-screen camera for the selfie of a punch. Calls `onDone` with the picture's address, or with null when it was closed.
 */
export function SelfieCamera({ onDone }: { onDone: (address: string | null) => void }) {
  const { top, bottom } = useSafeAreaInsets();
  const camera = useRef<CameraHandle>(null);
  const [takePhoto, taking] = useSingleRun(async () => camera.current?.takePicture(0.5).then(onDone, failed));
  return (
    <Layer animationType="none" onClose={() => onDone(null)}>
      <View style={[styles.page, { paddingTop: top + 16, paddingBottom: bottom + 32 }]}>
        <StatusBar barStyle="light-content" />
        <Camera ref={camera} facing="front" style={StyleSheet.absoluteFill} onError={failed} />
        <View style={styles.close}>
          <IconButton look="quiet" icon="close" label="Close camera" onPress={() => onDone(null)} />
        </View>
        <View style={styles.circle} />
        <View style={styles.foot}>
          <Text style={[workforceStyles.body, workforceStyles.white, styles.hint]}>
            Position your face in the circle
          </Text>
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

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: '#000000',
  },
  close: { alignSelf: 'flex-start', marginLeft: 16 },
  circle: {
    width: 260,
    height: 260,
    borderRadius: 130,
    borderWidth: 3,
    borderColor: 'rgba(255,255,255,0.8)',
  },
  foot: { alignItems: 'center', gap: 20 },
  hint: { paddingHorizontal: 12, paddingVertical: 6, borderRadius: 16, backgroundColor: 'rgba(0,0,0,0.55)' },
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
