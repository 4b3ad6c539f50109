import { BlurView } from 'expo-blur';
import type { ReactNode } from 'react';
import { Modal, Platform, StyleSheet, View } from 'react-native';

interface NightModalProps {
  visible?: boolean;
  animationType: 'slide' | 'fade';
  blur: number;
  onClose: () => void;
  children: ReactNode;
}

/** A layer over the whole app, which shows through it dark and blurred. */
export function NightModal({ visible = true, animationType, blur, onClose, children }: NightModalProps) {
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      animationType={animationType}
      onRequestClose={onClose}
    >
      <BlurView tint="dark" intensity={blur} style={StyleSheet.absoluteFill} />
      <View style={styles.tint}>{children}</View>
    </Modal>
  );
}

// Android cannot blur what lies in another window, so its tint has to hide more.
const styles = StyleSheet.create({
  tint: { flex: 1, backgroundColor: `rgba(10, 14, 30, ${Platform.OS === 'android' ? 0.96 : 0.8})` },
});
