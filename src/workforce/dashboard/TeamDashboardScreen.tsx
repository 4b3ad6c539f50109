import { View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { formatPattern } from '@/ui/time/datePattern';
import { getWorkers } from '../workers/workers';
import { workforceStyles } from '../workforceStyles';
import { AttendanceBanner, AttendanceBreakdown } from './AttendanceToday';
import { QuickActions, StatCards } from './SummaryTiles';
import { getAttendanceSummary, getDashboardSummary } from './summaries';
import { TeamMembers } from './TeamMembers';

export function TeamDashboardScreen() {
  const leave = useLeaveScreen();
  const { companyId = '' } = useAuth();
  const team = useRead({
    question: ['workforce', 'dashboard', companyId],
    read: () =>
      Promise.all([
        getDashboardSummary(companyId),
        getAttendanceSummary(companyId, tenantToday()),
        getWorkers(companyId),
      ]),
    enabled: !!companyId,
    logAs: 'Error loading team dashboard:',
  });
  const date = team.data?.[1].date;

  return (
    <FloatingScreen
      title="Team Dashboard"
      subtitle={date ? formatPattern(date, 'EEEE, MMM d') : 'Workforce Overview'}
      onBack={leave}
      actions={
        team.data && <FloatingHeaderAction icon="refresh-outline" label="Refresh" onPress={team.retry} />
      }
    >
      {(frame) => (
        <RefreshScroll {...frame} onRefresh={team.refresh}>
          <ReadView read={team} loading="Loading dashboard..." failedTitle="Couldn't load dashboard">
            {([summary, attendance, workers]) => (
              <View style={workforceStyles.page}>
                <AttendanceBanner attendance={attendance} />
                <StatCards summary={summary} />
                <AttendanceBreakdown attendance={attendance} />
                <QuickActions summary={summary} />
                <TeamMembers workers={workers} />
              </View>
            )}
          </ReadView>
        </RefreshScroll>
      )}
    </FloatingScreen>
  );
}
