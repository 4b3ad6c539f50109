/*
 * Shows the camera in a layer over the screen and hands the first code it reads to the caller.
 * Reading a code, a camera failure and the close button all end in `onClose`, and the caller is
 * expected to take the scanner away then. The text goes to `onRead` only after a successful read.
 */
import { useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Camera } from '@/platform/camera/Camera';
import type { Code } from '@/platform/camera/Camera.types';
import { showAlert } from '@/ui/asking/alerts';
import { Layer } from '@/ui/asking/Layer';
import { IconButton } from '@/ui/buttons/IconButton';
import { cardStyles } from '@/ui/cards/cardStyles';
import { colors, fontSize, input, radius, spacing } from '@/ui/theme';

/**
 * The camera is asked for these formats only, so a code in another one has to be added here first.
 */
const FORMATS = ['qr', 'ean13', 'ean8', 'code128', 'code39', 'upc_a', 'upc_e'] as const;

interface BarcodeScannerProps {
  /**
   * Called at most once for each time the scanner is mounted, after `onClose`.
   */
  onRead: (text: string) => void;
  onClose: () => void;
}

/** Reads a barcode with the camera: passes on the first one and closes. */
export function BarcodeScanner({ onRead, onClose }: BarcodeScannerProps) {
  const { top, bottom } = useSafeAreaInsets();
  // A ref rather than state, because it changes at once. The camera may report the same code again
  // before the scanner is gone, and state would still hold the old value then.
  const hasRead = useRef(false);

  function read({ text }: Code) {
    if (hasRead.current) return;
    hasRead.current = true;
    // Closes first, so that whatever `onRead` shows doesn't compete with this layer.
    onClose();
    onRead(text);
  }

  // Closes before the alert, so the message doesn't appear over a dead camera view.
  function fail() {
    onClose();
    showAlert('Error', 'The camera could not be started');
  }

  return (
    <Layer onClose={onClose}>
      <View style={[styles.sheet, { paddingTop: top, paddingBottom: bottom }]}>
        <View style={styles.bar}>
          <IconButton look="veiled" icon="close" label="Close scanner" onPress={onClose} />
          <Text accessibilityRole="header" style={styles.title}>
            Scan Barcode
          </Text>
        </View>
        <View style={cardStyles.fill}>
          <Camera style={cardStyles.fill} formats={FORMATS} onCode={read} onError={fail} />
          <View style={styles.overlay}>
            <View style={styles.frame} />
            <Text style={styles.hint}>Align barcode within the frame</Text>
          </View>
        </View>
      </View>
    </Layer>
  );
}

const white = { color: colors.text.inverse, textAlign: 'center' } as const;

/**
 * The frame of 250 by 150 is only a drawn guide. The camera isn't told about it, so a code outside
 * it can be read as well.
 */
const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: colors.neutral.black },
  bar: { flexDirection: 'row', alignItems: 'center', padding: spacing.xs },
  title: { ...white, flex: 1, marginRight: input.height, fontSize: fontSize.lg, fontWeight: '600' },
  overlay: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: spacing.lg },
  frame: {
    width: 250,
    height: 150,
    borderWidth: 2,
    borderRadius: radius.md,
    borderColor: colors.brand.primary,
  },
  hint: { ...white, padding: spacing.xs, borderRadius: radius.sm, backgroundColor: colors.neutral.overlay },
});
