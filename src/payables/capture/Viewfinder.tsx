import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { messageOf } from '@/app/backend/failures';
import { Camera } from '@/platform/camera/Camera';
import type { CameraHandle } from '@/platform/camera/Camera.types';
import { choosePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import type { IconName } from '@/ui/iconName';
import { useSingleRun } from '@/ui/useSingleRun';

const QUALITY = 0.8;
const FLASH = {
  auto: { icon: 'flash-outline', next: 'off' },
  off: { icon: 'flash-off', next: 'on' },
  on: { icon: 'flash', next: 'auto' },
} as const;

/** The live camera with a frame to lay the paper in. */
export function Viewfinder({
  onPicture,
  onBack,
}: {
  onPicture: (address: string) => void;
  onBack: () => void;
}) {
  const insets = useSafeAreaInsets();
  const width = useWindowDimensions().width - 64;
  const camera = useRef<CameraHandle>(null);
  const [facing, setFacing] = useState<'back' | 'front'>('back');
  const [flash, setFlash] = useState<keyof typeof FLASH>('auto');
  const toggleFlash = () => setFlash(FLASH[flash].next);
  const toggleCamera = () => setFacing(facing === 'back' ? 'front' : 'back');

  async function take(source: () => Promise<string | null> | undefined, failure: string) {
    try {
      const address = await source();
      if (address) onPicture(address);
    } catch (error) {
      console.error(failure, error);
      showAlert('Error', failure);
    }
  }
  const [handleCapture] = useSingleRun(() =>
    take(() => camera.current?.takePicture(QUALITY), 'Failed to capture photo'),
  );
  const handlePickImage = () =>
    take(() => choosePhoto({ quality: QUALITY, crop: true }), 'Failed to pick image');

  return (
    <>
      <Camera
        ref={camera}
        {...{ facing, flash }}
        onError={(error) => showAlert('Error', messageOf(error, 'The camera could not be started'))}
        style={StyleSheet.absoluteFill}
      />
      <View style={[styles.bar, { paddingTop: insets.top + 12 }]}>
        <Round icon="arrow-back" label="Back" onPress={onBack} />
        <Text accessibilityRole="header" style={styles.title}>
          Capture Document
        </Text>
        <Round icon={FLASH[flash].icon} label={`Flash ${flash}`} onPress={toggleFlash} />
      </View>
      <View style={styles.guide}>
        <View style={{ width, height: width * 1.4, flexShrink: 1 }}>
          <View style={[styles.corner, { top: 0, left: 0, borderTopWidth: 3, borderLeftWidth: 3 }]} />
          <View style={[styles.corner, { top: 0, right: 0, borderTopWidth: 3, borderRightWidth: 3 }]} />
          <View style={[styles.corner, { bottom: 0, left: 0, borderBottomWidth: 3, borderLeftWidth: 3 }]} />
          <View style={[styles.corner, { bottom: 0, right: 0, borderBottomWidth: 3, borderRightWidth: 3 }]} />
        </View>
        <Text style={styles.hint}>Position document within the frame</Text>
      </View>
      <View style={[styles.bar, styles.controls, { paddingBottom: insets.bottom + 24 }]}>
        <Round icon="images-outline" label="Choose from library" onPress={handlePickImage} />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Take photo"
          onPress={handleCapture}
          style={styles.shutter}
        />
        <Round icon="camera-reverse-outline" label="Flip camera" onPress={toggleCamera} />
      </View>
    </>
  );
}

const Round = ({ icon, label, onPress }: { icon: IconName; label: string; onPress: () => void }) => (
  <Pressable accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.round}>
    <Ionicons name={icon} size={24} color="#FFFFFF" />
  </Pressable>
);

const VEIL = 'rgba(0, 0, 0, 0.5)';
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: 12,
    backgroundColor: VEIL,
  },
  controls: { justifyContent: 'space-around', paddingTop: 20 },
  title: { fontSize: 18, fontWeight: '600', color: '#FFFFFF' },
  round: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  guide: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    paddingVertical: 12,
    pointerEvents: 'none',
  },
  corner: { position: 'absolute', width: 32, height: 32, borderColor: '#FFFFFF' },
  hint: {
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 14,
    color: '#FFFFFF',
    backgroundColor: VEIL,
  },
  shutter: {
    width: 72,
    height: 72,
    borderRadius: 36,
    borderWidth: 5,
    borderColor: '#9CA3AF',
    backgroundColor: '#FFFFFF',
  },
});
