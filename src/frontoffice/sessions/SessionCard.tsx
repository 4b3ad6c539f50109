/*
 * Supplies the card that holds a session in a list, and small parts that show a session's number,
 * start, revisit and value. The card needs just an id and takes its content as children, so each
 * list arranges the parts it wants. The parts read from the session they are given and keep no
 * state.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { RevisitBadge } from '@/customers/visits/RevisitBadge';
import { formatCurrency } from '@/ui/amounts/money';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { common } from '../commonStyles';
import type { SessionListItem } from './sessionListItem';
import { boardStatus, startText } from './wording';

interface SessionCardProps {
  sessionId: string;
  /** A button at the card's foot. It stands beside what opens the session, since a button cannot hold another. */
  action?: ReactNode;
  /**
   * Lies inside the pressable area, so a button of its own belongs in `action` instead.
   */
  children: ReactNode;
}

/** A session in a list; a tap opens it. */
export function SessionCard({ sessionId, action, children }: SessionCardProps) {
  const navigation = useAppNavigation();
  return (
    <Card style={[common.card, styles.card]}>
      <Pressable
        accessibilityRole="button"
        onPress={() => navigation.navigate('SessionDetail', { sessionId })}
        style={({ pressed }) => [styles.body, pressed && common.pressed]}
      >
        {children}
      </Pressable>
      {action ? <View style={styles.action}>{action}</View> : null}
    </Card>
  );
}

type Shown = { session: SessionListItem };

export const SessionHead = ({ session }: Shown) => (
  <View style={[common.spread, styles.head]}>
    <View style={common.row}>
      <Text style={common.number}>#{session.session_number}</Text>
      <Badge {...boardStatus(session.status)} />
    </View>
    <Text style={common.small}>{startText(session.started_at)}</Text>
  </View>
);

/**
 * Draws nothing on a first visit, so it can stand in a row without a check.
 */
export const SessionRevisit = ({ session }: Shown) =>
  session.is_revisit ? (
    <RevisitBadge
      compact
      isRevisit
      visitNumber={session.visit_number}
      daysSinceLastVisit={session.days_since_last_visit}
    />
  ) : null;

/**
 * A value of 0 is left out rather than shown as an amount.
 */
export const EnquiryValue = ({ session: { total_enquiry_value: value } }: Shown) =>
  value > 0 ? <Text style={common.number}>{formatCurrency(value)}</Text> : null;

/**
 * The card gives up its own padding and the body brings 14 instead, so the area that answers a tap
 * reaches the card's edges. `action` has no top padding, since the body's lower 14 already parts
 * the two.
 */
const styles = StyleSheet.create({
  card: { gap: 0, padding: 0 },
  body: { gap: theme.spacing.xs, padding: 14 },
  action: { paddingHorizontal: 14, paddingBottom: 14 },
  head: { flexWrap: 'wrap' },
});
