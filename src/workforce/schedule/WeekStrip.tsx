/*
 * Draws a week as two rows of seven columns: the headers with weekday and date, and below them the
 * cells with the plan of each day. The headers need just the Sunday, so they can stand while the
 * plans are still loading. Both rows share the `strip` style, which keeps a date above its own
 * cell.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { onGround } from '@/ui/ink';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { workforceStyles } from '../workforceStyles';
import { daysOfWeek, type ScheduleDay, timeOfDay } from './week';

const { brand, text } = theme.colors;

export const DayHeaders = ({ sunday }: { sunday: string }) => (
  <View style={styles.strip}>
    {daysOfWeek(sunday).map((date) => {
      // Dates are compared as text, so both sides must be "YYYY-MM-DD". Today is the device's day,
      // not that of the company's time zone.
      const color = date === deviceToday() ? onGround.accent : onGround.text;
      return (
        <View key={date} style={workforceStyles.fill}>
          <Text style={[workforceStyles.small, workforceStyles.centred, { color }]}>
            {formatPattern(date, 'EEEE').charAt(0)}
          </Text>
          <Text style={[workforceStyles.title, workforceStyles.centred, { color }]}>
            {formatPattern(date, 'd')}
          </Text>
        </View>
      );
    })}
  </View>
);

/**
 * The cells show no date, so the label read out by a screen reader names it, as in "Monday, Mar
 * 10: Day Off". The shift's left edge is set apart from the border of today: a present day with a
 * shift keeps the brand border on three sides and the shift's colour on the left.
 */
export const WeekStrip = ({ days, onDay }: { days: ScheduleDay[]; onDay: (day: ScheduleDay) => void }) => (
  <View style={styles.strip}>
    {days.map((day) => (
      <Pressable
        key={day.date}
        accessibilityRole="button"
        accessibilityLabel={`${formatPattern(day.date, 'EEEE, MMM d')}: ${day.is_off ? 'Day Off' : (day.shift?.name ?? 'No shift')}`}
        onPress={() => onDay(day)}
        style={[
          styles.cell,
          day.date === deviceToday() && styles.today,
          day.shift && { borderLeftWidth: 3, borderLeftColor: day.shift.color || brand.primary },
        ]}
      >
        <Plan {...day} />
      </Pressable>
    ))}
  </View>
);

/**
 * The day off is tested first, so a day that is off and still carries a shift shows OFF.
 */
function Plan({ is_off, off_reason, shift }: ScheduleDay) {
  if (is_off)
    return (
      <>
        <Feather name="coffee" size={16} color={text.secondary} />
        <Text style={workforceStyles.small}>OFF</Text>
        {off_reason ? (
          <Text numberOfLines={1} style={styles.tiny}>
            {off_reason}
          </Text>
        ) : null}
      </>
    );
  // Neither off nor planned: a dash sets it apart from a day off.
  if (!shift) return <Feather name="minus" size={16} color={text.muted} />;
  // A cell is a seventh of the screen wide, so the first space of a time becomes a line break:
  // "9:00 AM" takes two lines. The name is cut to one line to stay within the fixed height.
  return (
    <>
      <Text numberOfLines={1} style={styles.tiny}>
        {shift.name}
      </Text>
      <Text style={styles.time}>{timeOfDay(shift.start_time).replace(' ', '\n')}</Text>
      <Text style={styles.tiny}>to</Text>
      <Text style={styles.time}>{timeOfDay(shift.end_time).replace(' ', '\n')}</Text>
    </>
  );
}

/**
 * `minWidth: 0` lets a cell shrink below its content, so a long shift name cannot widen its column
 * and push it out of line with the header.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', gap: 3 },
  cell: {
    flex: 1,
    minWidth: 0,
    height: 120,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    borderRadius: 8,
    backgroundColor: '#FFFFFF',
  },
  today: { borderWidth: 2, borderColor: brand.primary },
  tiny: { maxWidth: '100%', paddingHorizontal: 2, fontSize: 9, color: text.secondary },
  time: { fontSize: 12, fontWeight: '600', textAlign: 'center', color: text.primary },
});
