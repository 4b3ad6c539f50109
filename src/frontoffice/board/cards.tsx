import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { withCode } from '@/ui/words';
import { common, Fact } from '../parts';
import { EnquiryValue, SessionCard, SessionHead, SessionRevisit } from '../sessions/SessionCard';
import type { SessionListItem } from '../sessions/sessionListItem';
import { durationText, minutesOf } from '../sessions/wording';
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
        <Fact
          icon="ellipse"
          color={theme.colors.semantic.success}
        >{`LIVE  ${durationText(minutesOf(session))}`}</Fact>
        <Text style={common.number}>#{session.session_number}</Text>
      </View>
      <Fact strong icon="person-outline">
        {withCode(session.customer_name, session.customer_code)}
      </Fact>
      {everybody && (
        <Fact icon="briefcase-outline">{withCode(session.salesman_name, session.salesman_code)}</Fact>
      )}
      <View style={common.wrap}>
        <SessionRevisit session={session} />
        <Fact icon="scan-outline">{session.products_scanned}</Fact>
        <Fact icon="cart-outline">{session.products_added_to_bucket}</Fact>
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
        <Fact strong icon="person-outline">
          {session.customer_name}
        </Fact>
        <SessionRevisit session={session} />
      </View>
      {everybody && <Fact icon="briefcase-outline">{session.salesman_name}</Fact>}
      <View style={common.spread}>
        <View style={[common.wrap, common.fill]}>
          <Fact icon="time-outline">{durationText(session.duration_minutes)}</Fact>
          <Fact icon="scan-outline">{session.products_scanned}</Fact>
          <EnquiryValue session={session} />
        </View>
        {session.outcome ? (
          <Text style={[common.small, common.italic]}>{outcomeLabel(session.outcome)}</Text>
        ) : null}
      </View>
    </SessionCard>
  );
});
