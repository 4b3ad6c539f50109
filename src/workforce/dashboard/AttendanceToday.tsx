import { StyleSheet, Text, View } from 'react-native';
import { Dot } from '@/ui/cards/Dot';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { Band } from '../Band';
import { workforceStyles } from '../workforceStyles';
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
  <Band style={[workforceStyles.row, styles.banner]}>
    <View style={styles.ring}>
      <Text style={[workforceStyles.title, workforceStyles.white]}>{attendance.attendance_percentage}%</Text>
    </View>
    <View style={workforceStyles.fill}>
      <Text style={[workforceStyles.title, workforceStyles.white]}>Today's Attendance</Text>
      <Text
        style={[workforceStyles.body, workforceStyles.white]}
      >{`${attendance.present} of ${attendance.total_workers} present`}</Text>
    </View>
  </Band>
);

export const AttendanceBreakdown = ({ attendance }: { attendance: AttendanceSummary }) => (
  <>
    <SectionHeading title="Attendance Breakdown" />
    <Card style={workforceStyles.stack}>
      {BARS.map(([label, status, backgroundColor]) => (
        <View
          key={status}
          accessible
          accessibilityLabel={`${label}: ${attendance[status]}`}
          style={workforceStyles.row}
        >
          <Dot color={backgroundColor} />
          <Text style={[workforceStyles.hint, styles.label]}>{label}</Text>
          <View style={styles.track}>
            <View
              style={[
                workforceStyles.fill,
                {
                  backgroundColor,
                  width: `${(100 * attendance[status]) / (attendance.total_workers || 1)}%`,
                },
              ]}
            />
          </View>
          <Text style={[workforceStyles.small, styles.value]}>{attendance[status]}</Text>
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
