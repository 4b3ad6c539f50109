import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import { type GuideParams, openGuide } from '@/app/navigation/openInApp';
import { Button } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import type { Action } from './questions';
import { VENDOR_BILL } from './useDeclaredWork';
import type { Operation } from './useOperation';

const UNDER_WAY = { approve: 'Approving', reject: 'Rejecting', complete: 'Completing' };

/** The params that open the item's guided procedure in the assistant, or null when it has none. */
function guideOf({ sop_key, linked_entity_type, linked_entity_id, title }: WorkItem): GuideParams | null {
  if (!sop_key || !linked_entity_type || !linked_entity_id) return null;
  return {
    sopKey: sop_key,
    subjectType: linked_entity_type,
    subjectId: linked_entity_id,
    subjectLabel: title,
  };
}

/**
 * The buttons at the bottom of a work item: approve or reject a request, complete a follow-up, or open the guide or screen
 * where the work is done.
 */
export function ActionBar({ operation }: { operation: Operation }) {
  const { item, state, act, approval, isApproval, superseded, resolvedByEvidence } = operation;
  const navigation = useAppNavigation();
  const running = state.phase === 'acting' ? state.action : null;
  const does = (action: Action, allowed: boolean | undefined) => ({
    disabled: !item.executable || !!running || !allowed,
    loading: running === action,
    onPress: () => void act(action),
  });

  const decides = isApproval && !superseded;
  const isOpenWork = !isApproval && !resolvedByEvidence;
  const completes = isOpenWork && item.source === 'followup';
  const bills = isOpenWork && item.capability === VENDOR_BILL;
  const guide = isOpenWork && guideOf(item);
  if (!decides && !completes && !bills && !guide) return null;

  return (
    <BottomActionBar>
      {running && (
        <View style={styles.banner}>
          <ActivityIndicator size="small" color="#15803D" />
          <Text style={styles.note}>{UNDER_WAY[running]} through the governed runtime…</Text>
        </View>
      )}
      {decides && (
        <View style={styles.pair}>
          <Button
            title="Reject"
            variant="danger"
            style={styles.third}
            {...does('reject', approval.data?.canReject)}
          />
          <Button title="Approve" style={styles.twoThirds} {...does('approve', approval.data?.canApprove)} />
        </View>
      )}
      {completes && <Button title="Mark Completed" {...does('complete', true)} />}
      {guide && <Button title="Open Guide" disabled={!item.executable} onPress={() => openGuide(guide)} />}
      {bills && (
        <View style={styles.bills}>
          <Button
            title="Open Vendor Bills"
            disabled={!item.executable}
            onPress={() => navigation.navigate('VendorBills')}
          />
          <Text style={styles.note}>
            This task completes by itself when the vendor bill for this GRN is recorded.
          </Text>
        </View>
      )}
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, marginBottom: 10 },
  pair: { flexDirection: 'row', gap: 10 },
  third: { flex: 1 },
  twoThirds: { flex: 2 },
  bills: { gap: 8 },
  note: { fontSize: 12, textAlign: 'center', color: '#475569' },
});
