import { type ReactNode, useLayoutEffect } from 'react';
import { Modal, type ModalProps, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useCloseAtBack } from '@/app/navigation/useCloseAtBack';
import { noteChange } from '../lateTaps';
import { AboveKeyboard } from '../screen/AboveKeyboard';

interface LayerProps extends Pick<ModalProps, 'animationType'> {
  /** Left out by a layer that is open for as long as it is drawn. */
  visible?: boolean;
  /** Asked by the phone's back button, and by the browser's. */
  onClose: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** What every sheet, dialog and menu stands on: the whole window, under both system bars and above the keyboard. */
export function Layer({ visible = true, animationType = 'slide', onClose, style, children }: LayerProps) {
  useCloseAtBack(visible, onClose);
  useLayoutEffect(() => {
    if (!visible) return;
    noteChange();
    return noteChange;
  }, [visible]);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      animationType={animationType}
      onRequestClose={onClose}
    >
      <AboveKeyboard style={[styles.window, style]}>{children}</AboveKeyboard>
    </Modal>
  );
}

/** Dims the screen behind a layer. */
export const Backdrop = ({ onPress }: { onPress?: () => void }) => (
  <Pressable
    accessible={!!onPress}
    accessibilityLabel={onPress && 'Close'}
    tabIndex={onPress ? 0 : -1}
    style={styles.backdrop}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  window: { flex: 1 },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.5)' },
});
