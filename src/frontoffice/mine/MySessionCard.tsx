import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { isPassing } from '@/app/backend/failures';
import { confirm } from '@/ui/asking/alerts';
import { IconFact } from '@/ui/cards/IconFact';
import { Button } from '@/ui/kit';
import { tellFailure } from '@/ui/saving/tellFailure';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { withCode } from '@/ui/words';
import { common } from '../commonStyles';
import { EnquiryValue, SessionCard, SessionHead, SessionRevisit } from '../sessions/SessionCard';
import { reopenSession } from '../sessions/sessionChanges';
import type { SessionListItem } from '../sessions/sessionListItem';
import { useSessionsChanged } from '../sessions/useSessionsChanged';

const OUTCOMES = new Map([
  ['purchased', '💰 Purchased'],
  ['quote_requested', '📋 Quote Requested'],
  ['browsing', '👀 Browsing'],
  ['left_without_purchase', '🚶 Left'],
  ['follow_up_needed', '📞 Follow-up'],
]);

interface MySessionCardProps {
  companyId: string;
  session: SessionListItem;
}

export const MySessionCard = memo(function MySessionCard({ companyId, session }: MySessionCardProps) {
  const { outcome, status } = session;
  const footer = (outcome || status === 'completed') && (
    <View style={common.spread}>
      <Text style={[common.detail, common.italic]}>{outcome && (OUTCOMES.get(outcome) ?? outcome)}</Text>
      {status === 'completed' && <ReopenButton companyId={companyId} session={session} />}
    </View>
  );
  return (
    <SessionCard sessionId={session.id} action={footer}>
      <SessionHead session={session} />
      <IconFact strong icon="person-outline">
        {withCode(session.customer_name, session.customer_code)}
      </IconFact>
      <SessionRevisit session={session} />
      <View style={common.wrap}>
        <IconFact icon="time-outline">{session.duration_minutes}m</IconFact>
        <IconFact icon="scan-outline">{session.products_scanned} scanned</IconFact>
        <IconFact icon="cart-outline">{session.products_added_to_bucket} added</IconFact>
        <EnquiryValue session={session} />
      </View>
    </SessionCard>
  );
});

function ReopenButton({ companyId, session }: MySessionCardProps) {
  const sessionsChanged = useSessionsChanged();
  const [reopen, reopening] = useSingleRun(async () => {
    try {
      await reopenSession(companyId, session.id);
    } catch (error) {
      console.error('[MySessionsScreen] Reopen error:', error);
      tellFailure(error, 'Error', 'Failed to reopen session. Please try again.');
      if (isPassing(error)) return;
    }
    await sessionsChanged();
  });
  const ask = async () => {
    if (await confirm('Reopen Session', 'This will reactivate the session. Continue?', 'Reopen'))
      await reopen();
  };
  const icon = <Ionicons name="refresh" size={16} color={theme.colors.brand.primary} />;
  return (
    <Button
      title="Reopen"
      variant="secondary"
      size="sm"
      icon={icon}
      loading={reopening}
      onPress={ask}
      style={styles.reopen}
    />
  );
}

const styles = StyleSheet.create({ reopen: { minWidth: 108 } });
