import { ActivityIndicator, Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type OpenRoute, openInApp } from '@/app/navigation/openInApp';
import { IconButton } from '@/ui/buttons/IconButton';
import { night } from '../night';
import { AuditBody } from './AuditBody';
import { useClaimAudit } from './useClaimAudit';

interface ClaimAuditSheetProps {
  claimId: string;
  /** The caller removes the sheet. */
  onClose: () => void;
  /** For a caller that covers the app itself, and has to go before a record can be seen. */
  onNavigate?: OpenRoute;
}

/** Explains one figure: what it means, the records that it was added up from, and what was checked. */
export function ClaimAuditSheet({ claimId, onClose, onNavigate = openInApp }: ClaimAuditSheetProps) {
  const { bottom } = useSafeAreaInsets();
  const audit = useClaimAudit(claimId);
  const open: OpenRoute = (route, params) => {
    onClose();
    onNavigate(route, params);
  };
  return (
    <Modal
      transparent
      animationType="slide"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <View style={styles.frame}>
        <Pressable accessibilityLabel="Close" style={styles.backdrop} onPress={onClose} />
        <View style={[styles.sheet, { paddingBottom: bottom + 16 }]}>
          <View style={styles.grabber} />
          <View style={styles.head}>
            <Text accessibilityRole="header" style={styles.title}>
              Verify this number
            </Text>
            <IconButton look="veiled" icon="close" label="Close" onPress={onClose} />
          </View>
          {audit.status === 'loading' && <ActivityIndicator color={night.accent} style={styles.notice} />}
          {audit.status === 'failed' && (
            <Text style={[styles.notice, styles.failure]}>
              We couldn't open this right now. Try again in a moment.
            </Text>
          )}
          {audit.status === 'ready' && <AuditBody audit={audit.data} onOpen={open} />}
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'flex-end' },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.55)' },
  sheet: {
    width: '100%',
    maxWidth: 520,
    maxHeight: '82%',
    alignSelf: 'center',
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    backgroundColor: night.ground,
  },
  grabber: {
    alignSelf: 'center',
    width: 40,
    height: 4,
    marginTop: 8,
    borderRadius: 2,
    backgroundColor: night.line,
  },
  head: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 20, paddingVertical: 10 },
  title: { flex: 1, fontSize: 17, fontWeight: '700', color: night.bright },
  notice: { marginHorizontal: 20, marginVertical: 40 },
  failure: { fontSize: 14, textAlign: 'center', color: night.muted },
});
