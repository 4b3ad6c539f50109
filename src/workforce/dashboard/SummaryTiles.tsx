import { StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { IconTile } from '@/ui/cards/IconTile';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Badge, Card } from '@/ui/kit';
import { workforceStyles } from '../workforceStyles';
import type { WorkforceDashboardSummary } from './summaries';

const STATS = [
  ['Active Workers', 'active_workers', 'users', '#3B82F6', '#DBEAFE'],
  ['Present Today', 'present_today', 'check-circle', '#10B981', '#D1FAE5'],
  ['Absent Today', 'absent_today', 'x-circle', '#EF4444', '#FEE2E2'],
  ['On Leave', 'on_leave_today', 'calendar', '#F59E0B', '#FEF3C7'],
  ['Pending Approvals', 'pending_approvals', 'clock', '#8B5CF6', '#EDE9FE'],
  ['Expiring Docs', 'expiring_documents', 'alert-triangle', '#DC2626', '#FEE2E2'],
] as const;

const ACTIONS = [
  ['Leave Requests', 'LeaveList', 'file-text', '#7C3AED', '#EDE9FE'],
  ['Compliance', 'ComplianceAlerts', 'alert-triangle', '#DC2626', '#FEE2E2'],
  ['Attendance', 'AttendanceHistory', 'calendar', '#3B82F6', '#DBEAFE'],
  ['Schedule', 'MySchedule', 'clock', '#059669', '#D1FAE5'],
] as const;

export const StatCards = ({ summary }: { summary: WorkforceDashboardSummary }) => (
  <View style={workforceStyles.wrap}>
    {STATS.map(([title, figure, icon, color, background]) => (
      <Card
        key={figure}
        style={[workforceStyles.half, styles.tile, { borderLeftWidth: 4, borderLeftColor: color }]}
      >
        <View style={workforceStyles.row}>
          <IconTile icon={`feather:${icon}`} color={color} background={background} size={36} />
          <Text style={workforceStyles.figure}>{summary[figure]}</Text>
        </View>
        <Text style={workforceStyles.hint}>{title}</Text>
      </Card>
    ))}
  </View>
);

export function QuickActions({ summary }: { summary: WorkforceDashboardSummary }) {
  const navigation = useAppNavigation();
  const waiting: Record<string, { count: number; color: string }> = {
    LeaveList: { count: summary.pending_approvals, color: '#16A34A' },
    ComplianceAlerts: { count: summary.expiring_documents, color: '#DC2626' },
  };
  return (
    <>
      <SectionHeading title="Quick Actions" />
      <View style={workforceStyles.wrap}>
        {ACTIONS.map(([label, route, icon, color, background]) => (
          <Card
            key={route}
            onPress={() => navigation.navigate(route)}
            style={[workforceStyles.half, styles.tile]}
          >
            <IconTile icon={`feather:${icon}`} color={color} background={background} size={36} />
            <Text style={workforceStyles.body}>{label}</Text>
            {!!waiting[route]?.count && (
              <Badge
                label={String(waiting[route].count)}
                color="#FFFFFF"
                backgroundColor={waiting[route].color}
                style={styles.badge}
              />
            )}
          </Card>
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  tile: { gap: 6, padding: 12 },
  badge: { position: 'absolute', top: 10, right: 10, borderRadius: 12 },
});
