/*
 * Shows one day of the schedule in a sheet: a badge for the shift or the day off, then reason,
 * times and notes. It reads nothing itself; the day comes from the caller, who also takes the
 * sheet away through `onClose`.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { Fact } from '@/ui/cards/Fact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { Sheet } from '../Sheet';
import { workforceStyles } from '../workforceStyles';
import { type ScheduleDay, timeOfDay } from './week';

/**
 * Used when the day is off and has no shift; a shift, if there is one, takes the badge.
 */
const DAY_OFF = { label: 'Day Off', icon: 'coffee', color: '#64748B', background: '#F1F5F9' } as const;

export function ShiftSheet({
  day: { date, is_off, off_reason, shift, notes },
  onClose,
}: {
  day: ScheduleDay;
  onClose: () => void;
}) {
  // Must be a six-digit hex colour, because the badge's background appends "20" as its opacity:
  // "#3B82F6" becomes "#3B82F620", which is 32 of 255 or about 13%. A colour name or a three-digit
  // form would not survive this.
  const color = shift?.color || theme.colors.brand.primary;
  return (
    <Sheet title={formatPattern(date, 'EEEE, MMM d, yyyy')} onClose={onClose}>
      {is_off || shift ? (
        <View style={workforceStyles.row}>
          <LookBadge
            look={shift ? { label: shift.name, icon: 'clock', color, background: `${color}20` } : DAY_OFF}
          />
        </View>
      ) : (
        <Text style={[workforceStyles.hint, workforceStyles.centred]}>No shift assigned for this day</Text>
      )}
      <Fact label="Reason:" value={is_off && off_reason} />
      <Fact
        icon="feather:log-in"
        iconColor="#16A34A"
        label="Start:"
        value={shift && timeOfDay(shift.start_time)}
      />
      <Fact
        icon="feather:log-out"
        iconColor="#DC2626"
        label="End:"
        value={shift && timeOfDay(shift.end_time)}
      />
      {notes ? (
        <View style={[workforceStyles.row, styles.notes]}>
          <Feather name="file-text" size={16} color="#92400E" />
          <Text style={workforceStyles.body}>{notes}</Text>
        </View>
      ) : null}
    </Sheet>
  );
}

const styles = StyleSheet.create({ notes: { padding: 12, borderRadius: 8, backgroundColor: '#FFFBEB' } });
