import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button } from '@/ui/kit';
import { dayAndMonth } from '@/ui/time/dates';
import { Card, common } from '../cards';
import { FC } from '../form/palette';
import { formatFollowupWhen, pretty } from '../overview/formats';
import type { ListedFollowup } from './followups';

const PRIORITY_LOOKS = {
  high: { background: '#FEE2E2', color: '#DC2626' },
  medium: { background: '#FEF3C7', color: '#B45309' },
  low: { background: '#F1F5F9', color: '#475569' },
};

export function FollowupCard({ followup, onComplete }: { followup: ListedFollowup; onComplete: () => void }) {
  const { subject, description, priority, completed_at, notes } = followup;
  const name = followup.lead_name || followup.customer_name;
  const pending = followup.status === 'pending';
  const { label, overdue } = formatFollowupWhen(followup.scheduled_date, followup.scheduled_time);
  return (
    <Card>
      <View style={common.row}>
        <View style={common.fill}>
          <Text numberOfLines={2} style={common.title}>
            {subject}
          </Text>
          {name ? <Text style={common.body}>{name}</Text> : null}
        </View>
        <LookBadge look={PRIORITY_LOOKS[priority] ?? PRIORITY_LOOKS.low} label={pretty(priority) || 'Low'} />
      </View>
      {description ? (
        <Text numberOfLines={3} style={common.body}>
          {description}
        </Text>
      ) : null}
      <View style={common.tight}>
        <Feather name={overdue ? 'alert-circle' : 'clock'} size={14} color={overdue ? FC.red : FC.inkSoft} />
        <Text style={[common.small, common.fill, overdue && common.overdue]}>{label}</Text>
        {pending ? (
          <Button
            size="sm"
            variant="secondary"
            icon="feather:check"
            title="Complete"
            label={`Complete ${subject}`}
            onPress={onComplete}
          />
        ) : (
          <Text style={common.small}>
            {completed_at ? `Done ${dayAndMonth(new Date(completed_at))}` : 'Done'}
          </Text>
        )}
      </View>
      {!pending && notes ? <Text style={[common.quote, styles.notes]}>{`“${notes}”`}</Text> : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  notes: { paddingTop: 10, borderTopWidth: 1, borderColor: FC.border },
});
