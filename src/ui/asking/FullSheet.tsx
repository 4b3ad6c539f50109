import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from '../buttons/IconButton';
import { Ground, Paper } from '../ink';
import { QUIBO_GREEN_BOTTOM, theme } from '../theme';
import { Layer } from './Layer';
import { SheetHead, type SheetHeadProps } from './SheetHead';

interface FullSheetProps extends Pick<SheetHeadProps, 'title' | 'message' | 'badge' | 'action'> {
  visible?: boolean;
  /** While it is busy, the sheet can't be closed. */
  busy?: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** A sheet that slides over the whole screen. Its last child keeps clear of the lower edge, as a `BottomActionBar` does. */
export function FullSheet({ visible, busy, onClose, children, ...head }: FullSheetProps) {
  const { top } = useSafeAreaInsets();
  return (
    <Layer visible={visible} onClose={() => busy || onClose()} style={styles.sheet}>
      <View style={[styles.head, { paddingTop: top + 12 }]}>
        <Ground>
          <SheetHead
            {...head}
            leading={
              <IconButton look="veiled" icon="close" label="Close" disabled={busy} onPress={onClose} />
            }
          />
        </Ground>
      </View>
      <Paper>{children}</Paper>
    </Layer>
  );
}

const styles = StyleSheet.create({
  sheet: { backgroundColor: theme.colors.neutral.surface },
  // Dark, as under every other header: the phone's clock is drawn light.
  head: { padding: 12, backgroundColor: QUIBO_GREEN_BOTTOM },
});
