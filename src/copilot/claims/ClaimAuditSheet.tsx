import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { type OpenRoute, openInApp } from '@/app/navigation/openInApp';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { night } from '../night';
import { AuditBody } from './AuditBody';
import { useClaimAudit } from './useClaimAudit';

interface ClaimAuditSheetProps {
  claimId: string;
  /** The caller removes the sheet. */
  onClose: () => void;
  /** Called before a record's screen is opened, so that a full-screen caller can close itself. */
  onNavigate?: OpenRoute;
}

/** Explains one figure: what it means, the records that it was added up from, and what was checked. */
export function ClaimAuditSheet({ claimId, onClose, onNavigate = openInApp }: ClaimAuditSheetProps) {
  const audit = useClaimAudit(claimId);
  const open: OpenRoute = (route, params) => {
    onClose();
    onNavigate(route, params);
  };
  return (
    <BottomSheet ground={night.ground} onClose={onClose}>
      <SheetHead title="Verify this number" onClose={onClose} />
      {audit.status === 'loading' && <ActivityIndicator color={night.accent} style={styles.notice} />}
      {audit.status === 'failed' && (
        <Text style={[styles.notice, styles.failure]}>
          We couldn't open this right now. Try again in a moment.
        </Text>
      )}
      {audit.status === 'ready' && <AuditBody audit={audit.data} onOpen={open} />}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  notice: { marginVertical: 40 },
  failure: { fontSize: 14, textAlign: 'center', color: night.muted },
});
