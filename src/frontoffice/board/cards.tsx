import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { durationText, minutesOf } from '@/customers/visits/visitTime';
import { IconFact } from '@/ui/cards/IconFact';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { withCode } from '@/ui/words';
import { common } from '../commonStyles';
import { EnquiryValue, SessionCard, SessionHead, SessionRevisit } from '../sessions/SessionCard';
import type { SessionListItem } from '../sessions/sessionListItem';
import { outcomeLabel } from './outcomes';

interface CardProps {
  session: SessionListItem;
  /** The board shows everybody's sessions, so each names its salesman. */
  everybody: boolean;
}

export function ActiveCard({ session, everybody, onEnd }: CardProps & { onEnd: () => void }) {
  const stop = <Ionicons name="stop-circle-outline" size={18} color={theme.colors.text.inverse} />;
  return (
    <SessionCard
      sessionId={session.id}
      action={<Button title="End Session" variant="danger" size="sm" icon={stop} onPress={onEnd} />}
    >
      <View style={common.spread}>
        <IconFact
          icon="ellipse"
          color={theme.colors.semantic.success}
        >{`LIVE  ${durationText(minutesOf(session))}`}</IconFact>
        <Text style={common.number}>#{session.session_number}</Text>
      </View>
      <IconFact strong icon="person-outline">
        {withCode(session.customer_name, session.customer_code)}
      </IconFact>
      {everybody && (
        <IconFact icon="briefcase-outline">{withCode(session.salesman_name, session.salesman_code)}</IconFact>
      )}
      <View style={common.wrap}>
        <SessionRevisit session={session} />
        <IconFact icon="scan-outline">{session.products_scanned}</IconFact>
        <IconFact icon="cart-outline">{session.products_added_to_bucket}</IconFact>
        <EnquiryValue session={session} />
      </View>
    </SessionCard>
  );
}

export const HistoryCard = memo(function HistoryCard({ session, everybody }: CardProps) {
  return (
    <SessionCard sessionId={session.id}>
      <SessionHead session={session} />
      <View style={common.wrap}>
        <IconFact strong icon="person-outline">
          {session.customer_name}
        </IconFact>
        <SessionRevisit session={session} />
      </View>
      {everybody && <IconFact icon="briefcase-outline">{session.salesman_name}</IconFact>}
      <View style={common.spread}>
        <View style={[common.wrap, common.fill]}>
          <IconFact icon="time-outline">{durationText(session.duration_minutes)}</IconFact>
          <IconFact icon="scan-outline">{session.products_scanned}</IconFact>
          <EnquiryValue session={session} />
        </View>
        {session.outcome ? (
          <Text style={[common.small, common.italic]}>{outcomeLabel(session.outcome)}</Text>
        ) : null}
      </View>
    </SessionCard>
  );
});
