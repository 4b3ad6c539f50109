import { BlurView } from 'expo-blur';
import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Layer } from '@/ui/asking/Layer';

interface NightModalProps {
  visible?: boolean;
  animationType: 'slide' | 'fade';
  blur: number;
  onClose: () => void;
  children: ReactNode;
}

/** A full-screen layer with the app dark and blurred behind it. */
export function NightModal({ visible, animationType, blur, onClose, children }: NightModalProps) {
  return (
    <Layer visible={visible} animationType={animationType} onClose={onClose}>
      <BlurView tint="dark" intensity={blur} style={StyleSheet.absoluteFill} />
      <View style={styles.tint}>{children}</View>
    </Layer>
  );
}

// Android cannot blur what lies in another window, so its tint has to hide more.
const styles = StyleSheet.create({
  tint: { flex: 1, backgroundColor: `rgba(10, 14, 30, ${Platform.OS === 'android' ? 0.96 : 0.8})` },
});
