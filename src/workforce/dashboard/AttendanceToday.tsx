import { StyleSheet, Text, View } from 'react-native';
import { Dot } from '@/ui/cards/Dot';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { Band } from '../Band';
import { look } from '../look';
import type { AttendanceSummary } from './summaries';

const BARS = [
  ['Present', 'present', '#10B981'],
  ['Absent', 'absent', '#EF4444'],
  ['Late', 'late', '#F59E0B'],
  ['On Leave', 'on_leave', '#8B5CF6'],
  ['Half Day', 'half_day', '#06B6D4'],
  ['Week Off', 'week_off', '#6B7280'],
  ['Holiday', 'holiday', '#EC4899'],
] as const;

export const AttendanceBanner = ({ attendance }: { attendance: AttendanceSummary }) => (
  <Band style={[look.row, styles.banner]}>
    <View style={styles.ring}>
      <Text style={[look.title, look.white]}>{attendance.attendance_percentage}%</Text>
    </View>
    <View style={look.fill}>
      <Text style={[look.title, look.white]}>Today's Attendance</Text>
      <Text
        style={[look.body, look.white]}
      >{`${attendance.present} of ${attendance.total_workers} present`}</Text>
    </View>
  </Band>
);

export const AttendanceBreakdown = ({ attendance }: { attendance: AttendanceSummary }) => (
  <>
    <SectionHeading title="Attendance Breakdown" />
    <Card style={look.stack}>
      {BARS.map(([label, status, backgroundColor]) => (
        <View key={status} accessible accessibilityLabel={`${label}: ${attendance[status]}`} style={look.row}>
          <Dot color={backgroundColor} />
          <Text style={[look.hint, styles.label]}>{label}</Text>
          <View style={styles.track}>
            <View
              style={[
                look.fill,
                {
                  backgroundColor,
                  width: `${(100 * attendance[status]) / (attendance.total_workers || 1)}%`,
                },
              ]}
            />
          </View>
          <Text style={[look.small, styles.value]}>{attendance[status]}</Text>
        </View>
      ))}
    </Card>
  </>
);

const styles = StyleSheet.create({
  banner: { gap: 16 },
  ring: {
    width: 68,
    height: 68,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 34,
    borderWidth: 4,
    borderColor: '#FFFFFF',
  },
  label: { width: 68 },
  track: {
    flex: 1,
    height: 8,
    overflow: 'hidden',
    borderRadius: 4,
    backgroundColor: theme.colors.neutral.card,
  },
  value: { minWidth: 32, textAlign: 'right' },
});
