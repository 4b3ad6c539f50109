/*
 * Shows the signed-in worker's roster one week at a time. The Sunday that begins the week is the
 * state on which the rest hangs: it is part of the question of the read, and it gives the title
 * and the day headers. Stepping by a week changes it and so brings another read. Pressing a day
 * keeps that day as selected, which opens the sheet until it is closed.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { shiftIsoDate } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { PeriodBar } from '@/ui/buttons/PeriodBar';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Dot } from '@/ui/cards/Dot';
import { Tallies } from '@/ui/cards/Tally';
import { Badge } from '@/ui/kit';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { formatPattern } from '@/ui/time/datePattern';
import type { ShiftRecord } from '../records';
import { NoWorker } from '../workers/NoWorker';
import { useMyWorker } from '../workers/useMyWorker';
import { workforceStyles } from '../workforceStyles';
import { ShiftSheet } from './ShiftSheet';
import { DayHeaders, WeekStrip } from './WeekStrip';
import { loadSchedule, type ScheduleDay, sundayOf, timeOfDay } from './week';

export function MyScheduleScreen() {
  const leave = useLeaveScreen();
  // Until the worker is known the week is not read, so pulling to refresh then asks for the worker
  // again instead of the week.
  const me = useMyWorker();
  const { companyId, workerId } = me;
  // Kept as a date text and not as a `Date`, so it can be compared and shifted by days. Opened on
  // Wednesday 12 March 2025 it is "2025-03-09", and a step of -1 makes it "2025-03-02".
  const [sunday, setSunday] = useState(() => sundayOf(new Date()));
  // Holds the day itself, so an open sheet keeps its content even when a refresh replaces the
  // week.
  const [selected, setSelected] = useState<ScheduleDay | null>(null);
  // Company, worker and Sunday are all in the question, so one week's answer is not taken for
  // another's. The empty worker id in `read` is there for the types, as the read is disabled
  // without a worker.
  const week = useRead({
    question: ['workforce', 'schedule', companyId, workerId, sunday],
    read: () => loadSchedule(companyId, workerId ?? '', sunday),
    enabled: !!workerId,
    logAs: 'Error loading schedule:',
  });
  // Gives undefined, not 0, while no week has been read, so an unread week is not reported as an
  // empty one. Five days with a shift and one day off leave one "Unset".
  const count = (test: (day: ScheduleDay) => unknown) => week.data?.days.filter(test).length;
  // The last day is six days on, not seven: "2025-03-09" gives "Mar 9 - Mar 15, 2025".
  const title = `${formatPattern(sunday, 'MMM d')} - ${formatPattern(shiftIsoDate(sunday, 6), 'MMM d, yyyy')}`;

  return (
    <FloatingScreen title="My Schedule" onBack={leave}>
      {(frame) => (
        <RefreshScroll {...frame} onRefresh={workerId ? week.refresh : me.refresh}>
          <View style={workforceStyles.page}>
            <PeriodBar unit="week" title={title} onStep={(step) => setSunday(shiftIsoDate(sunday, 7 * step))}>
              {sunday === sundayOf(new Date()) && (
                <View>
                  <Badge label="This Week" color="#16A34A" backgroundColor="#DCFCE7" />
                </View>
              )}
            </PeriodBar>
            <OutOfDate read={week} flush />
            <Tallies
              of={[
                { label: 'Work', value: count((day) => day.shift), color: '#16A34A', background: '#DCFCE7' },
                { label: 'Off', value: count((day) => day.is_off), color: '#2563EB', background: '#DBEAFE' },
                {
                  label: 'Unset',
                  value: count((day) => !day.shift && !day.is_off),
                  color: '#64748B',
                  background: '#F1F5F9',
                },
              ]}
            />
            <DayHeaders sunday={sunday} />
            {!workerId ? (
              <NoWorker me={me} />
            ) : week.data ? (
              <WeekStrip days={week.data.days} onDay={setSelected} />
            ) : (
              <NotReady read={week} failedTitle="Couldn't load schedule" />
            )}
            {!!week.data?.shifts.length && <Legend shifts={week.data.shifts} />}
          </View>
          {selected && <ShiftSheet day={selected} onClose={() => setSelected(null)} />}
        </RefreshScroll>
      )}
    </FloatingScreen>
  );
}

/**
 * Explains the shifts that came with the week. The caller leaves it out when there are none, so
 * the card is never empty. A shift without a colour, or with an empty one, gets the blue dot.
 */
const Legend = ({ shifts }: { shifts: ShiftRecord[] }) => (
  <DetailCard title="Shifts">
    {shifts.map(({ id, name, color, start_time, end_time }) => (
      <View key={id} style={workforceStyles.row}>
        <Dot color={color || '#3B82F6'} />
        <Text style={[workforceStyles.body, workforceStyles.fill]}>{name}</Text>
        <Text style={workforceStyles.hint}>{`${timeOfDay(start_time)} - ${timeOfDay(end_time)}`}</Text>
      </View>
    ))}
  </DetailCard>
);
