import { useState } from 'react';
import { View } from 'react-native';
import { localDate } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { sumBy } from '@/ui/amounts/sums';
import { PeriodBar } from '@/ui/buttons/PeriodBar';
import { Tallies } from '@/ui/cards/Tally';
import { Button } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { monthFrom } from '@/ui/time/dates';
import type { AttendanceDailyRecord } from '../records';
import { NoWorker } from '../workers/NoWorker';
import { useMyWorker } from '../workers/useMyWorker';
import { workforceStyles } from '../workforceStyles';
import { Calendar } from './Calendar';
import { DaySheet } from './DaySheet';
import { DAY_STATUS_STYLES, dayIn, loadAttendance } from './month';

export function AttendanceHistoryScreen() {
  const leave = useLeaveScreen();
  const me = useMyWorker();
  const { companyId, workerId } = me;
  const [month, setMonth] = useState(() => monthFrom(new Date(), 0));
  const [date, setDate] = useState<string | null>(null);
  const attendance = useRead({
    question: ['workforce', 'attendance', 'month', companyId, workerId, localDate(month)],
    read: () => loadAttendance(companyId, workerId ?? '', month),
    enabled: !!workerId,
    logAs: 'Error loading attendance:',
  });

  return (
    <FloatingScreen title="Attendance History" onBack={leave}>
      {(frame) => (
        <>
          <RefreshScroll {...frame} onRefresh={workerId ? attendance.refresh : me.refresh}>
            {workerId ? (
              <View style={workforceStyles.page}>
                <PeriodBar
                  unit="month"
                  title={formatPattern(month, 'MMMM yyyy')}
                  onStep={(step) => setMonth(monthFrom(month, step))}
                />
                <OutOfDate read={attendance} flush />
                {attendance.data?.requests === null && (
                  <Banner
                    tone="danger"
                    text="Your correction requests could not be loaded."
                    action={<Button title="Retry" variant="secondary" size="sm" onPress={attendance.retry} />}
                  />
                )}
                <MonthFigures rows={attendance.data?.rows} />
                <Calendar month={month} attendance={attendance} onDay={setDate} />
              </View>
            ) : (
              <NoWorker me={me} />
            )}
          </RefreshScroll>
          {date && workerId && attendance.data && (
            <DaySheet
              key={date}
              day={dayIn(attendance.data, date)}
              workerId={workerId}
              onClose={() => setDate(null)}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

function MonthFigures({ rows }: { rows: AttendanceDailyRecord[] | undefined }) {
  const days = (['present', 'absent', 'late', 'leave'] as const).map((status) => ({
    ...DAY_STATUS_STYLES[status],
    value: rows?.filter((row) => row.status === status).length,
  }));
  const hours = (label: string, column: 'total_hours' | 'overtime_hours') => ({
    label,
    value: rows && `${sumBy(rows, (row) => Number(row[column] ?? 0)).toFixed(1)}h`,
    color: theme.colors.text.primary,
    background: theme.colors.neutral.white,
  });
  return (
    <>
      <Tallies of={days} />
      <Tallies of={[hours('Total Hours', 'total_hours'), hours('Overtime', 'overtime_hours')]} />
    </>
  );
}
