/*
 * Draws one session of the queue as a card that opens it when tapped. Whether the session is still
 * running decides both the badge at the top and whether a duration stands at the bottom. The
 * outcome is looked up in a fixed table of labels, and the card itself and the revisit badge come
 * from the shared session parts.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { Badge } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { CodeTag } from '../CodeTag';
import { common } from '../commonStyles';
import { SessionCard, SessionRevisit } from '../sessions/SessionCard';
import type { SessionListItem } from '../sessions/sessionListItem';
import { getStatusConfig, runningLook } from '../sessions/wording';

const { brand, text, semantic } = theme.colors;

/**
 * An entry without a colour leaves the choice to IconFact, which then gets undefined.
 */
const OUTCOMES = new Map<string, { label: string; color?: string }>([
  ['converted', { label: 'Converted', color: '#10B981' }],
  ['quoted', { label: 'Quoted', color: '#3B82F6' }],
  ['not_interested', { label: 'Not Interested', color: '#EF4444' }],
  ['follow_up_needed', { label: 'Follow-up' }],
  ['price_issue', { label: 'Price Issue' }],
  ['stock_issue', { label: 'Stock Issue' }],
  ['needs_time', { label: 'Needs Time' }],
  ['competitor', { label: 'Competitor' }],
]);

/**
 * `memo` compares the session by identity, so a row is drawn again for a new object but not for
 * one that was changed in place.
 */
export const QueueRow = memo(function QueueRow({ session }: { session: SessionListItem }) {
  const { status, outcome, customer_code, duration_minutes, total_enquiry_value } = session;
  // A running session's minutes count only up to the moment it was read, so they go to the badge's
  // look and are not shown as a final duration.
  const running = status === 'active';
  // A null outcome turns into an empty string, which is no key of the table. An outcome that the
  // table lacks leaves `look` undefined, and the row then shows the stored word itself.
  const look = OUTCOMES.get(outcome ?? '');
  // The enquiry value stands inside the outcome's row: 'quoted' with a value of 0 shows "Quoted"
  // alone, and a session without an outcome shows no value at all.
  return (
    <SessionCard sessionId={session.id}>
      <View style={common.row}>
        <View style={[common.wrap, common.fill]}>
          <Text style={common.number}>{session.session_number}</Text>
          <Badge {...(running ? runningLook(duration_minutes) : getStatusConfig(status))} />
          <SessionRevisit session={session} />
        </View>
        <Ionicons name="chevron-forward" size={16} color={text.muted} />
      </View>
      <IconFact strong icon="person-outline">
        {customer_code ? `[${customer_code}] ` : ''}
        {session.customer_name}
      </IconFact>
      <View style={common.row}>
        <IconFact icon="briefcase-outline" color={brand.primaryDark}>
          {session.salesman_name}
        </IconFact>
        <CodeTag code={session.salesman_code} />
      </View>
      <IconFact icon="cube-outline">{`${session.products_scanned} scanned · ${session.products_added_to_bucket} bucketed`}</IconFact>
      {outcome ? (
        <View style={common.row}>
          <IconFact icon="flag-outline" color={look?.color}>
            {look?.label ?? outcome}
          </IconFact>
          {total_enquiry_value > 0 && (
            <Text style={[common.detail, { color: semantic.info }]}>
              {formatCurrency(total_enquiry_value)}
            </Text>
          )}
        </View>
      ) : null}
      {!running && <IconFact icon="time-outline">{duration_minutes} min duration</IconFact>}
    </SessionCard>
  );
});
