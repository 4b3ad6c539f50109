import { Pressable, StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { Card } from '@/ui/kit';
import { NotReady } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { workforceStyles } from '../workforceStyles';
import { DAY_STATUS_STYLES, type Day, dayIn, daysOfMonth, type Month } from './month';

const WEEKDAY_LABELS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

interface CalendarProps {
  /** The first day of the month that is shown. */
  month: Date;
  attendance: Read<Month>;
  onDay: (date: string) => void;
}

export function Calendar({ month, attendance, onDay }: CalendarProps) {
  return (
    <Card style={[workforceStyles.stack, styles.card]}>
      <View style={styles.grid}>
        {WEEKDAY_LABELS.map((label) => (
          <Text key={label} style={[workforceStyles.small, workforceStyles.centred, styles.cell]}>
            {label}
          </Text>
        ))}
      </View>
      {attendance.status === 'ready' ? (
        <View style={styles.grid}>
          {WEEKDAY_LABELS.slice(0, month.getDay()).map((label) => (
            <View key={label} style={styles.cell} />
          ))}
          {daysOfMonth(month).map((date) => (
            <DayCell key={date} day={dayIn(attendance.data, date)} onPress={() => onDay(date)} />
          ))}
        </View>
      ) : (
        <View style={styles.waiting}>
          <NotReady read={attendance} failedTitle="Couldn't load attendance" />
        </View>
      )}
      <View style={[workforceStyles.wrap, styles.legend]}>
        {Object.values(DAY_STATUS_STYLES).map(({ label, background, color }) => (
          <View key={label} style={[workforceStyles.row, styles.entry]}>
            <View style={[styles.swatch, { backgroundColor: background, borderColor: color }]} />
            <Text style={workforceStyles.hint}>{label}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

function DayCell({ day: { date, style }, onPress }: { day: Day; onPress: () => void }) {
  const isToday = date === deviceToday();
  const name = [formatPattern(date, 'MMM d'), style?.label].filter(Boolean).join(', ');
  return (
    <Pressable accessibilityRole="button" accessibilityLabel={name} onPress={onPress} style={styles.cell}>
      <View style={[styles.day, { backgroundColor: style?.background }, isToday && styles.today]}>
        <Text style={[workforceStyles.body, style && { color: style.color }, isToday && styles.todayNumber]}>
          {formatPattern(date, 'd')}
        </Text>
        <View style={[styles.mark, { backgroundColor: style?.color }]} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { padding: 10 },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: '14.28%', padding: 2 },
  waiting: { minHeight: 240 },
  day: { height: 44, alignItems: 'center', justifyContent: 'center', gap: 2, borderRadius: 10 },
  today: { borderWidth: 2, borderColor: theme.colors.brand.primary },
  todayNumber: { fontWeight: '700', color: theme.colors.brand.primary },
  mark: { width: 4, height: 4, borderRadius: 2 },
  legend: { columnGap: 14, padding: 6 },
  entry: { gap: 5 },
  swatch: { width: 12, height: 12, borderRadius: 6, borderWidth: 1 },
});
