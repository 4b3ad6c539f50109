import { Text } from 'react-native';
import { Fact } from '@/ui/cards/Fact';
import { Badge } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import type { AttendanceDailyRecord } from '../records';
import { Sheet } from '../Sheet';
import { workforceStyles } from '../workforceStyles';
import { Correction } from './Correction';
import type { Day } from './month';

const AWAITING =
  'Your punches are recorded. Hours, status and overtime appear here once HR reviews the day and the attendance rules are applied.';

export function DaySheet({ day, workerId, onClose }: { day: Day; workerId: string; onClose: () => void }) {
  const { row, style, punches } = day;
  return (
    <Sheet title={formatPattern(day.date, 'EEEE, MMM d, yyyy')} onClose={onClose}>
      {(row || style) && (
        <Badge
          label={style?.label ?? row?.status ?? ''}
          color={style?.color}
          backgroundColor={style?.background}
        />
      )}
      {row ? (
        <WorkedDay row={row} />
      ) : (
        <Text style={workforceStyles.hint}>
          {punches.length ? AWAITING : 'No attendance record for this day'}
        </Text>
      )}
      {punches.length > 0 && <Text style={workforceStyles.title}>Punch Events</Text>}
      {punches.map(({ id, event_type, event_time }) => {
        const type = event_type.toUpperCase();
        const mark =
          type === 'IN'
            ? ({ icon: 'log-in', color: '#16A34A' } as const)
            : ({ icon: 'log-out', color: '#DC2626' } as const);
        return (
          <Fact
            key={id}
            label={type}
            value={formatPattern(event_time, 'hh:mm:ss a')}
            icon={`feather:${mark.icon}`}
            iconColor={mark.color}
          />
        );
      })}
      <Correction day={day} workerId={workerId} />
    </Sheet>
  );
}

const hours = (value: number | null) => value !== null && `${Number(value).toFixed(1)} hrs`;

const WorkedDay = ({
  row: { shift, first_in, last_out, total_hours, overtime_hours, is_regularized },
}: {
  row: AttendanceDailyRecord;
}) => (
  <>
    <Fact label="Shift:" value={shift && `${shift.name} (${shift.start_time} - ${shift.end_time})`} />
    <Fact label="Check In:" value={first_in && formatPattern(first_in, 'hh:mm a')} />
    <Fact label="Check Out:" value={last_out && formatPattern(last_out, 'hh:mm a')} />
    <Fact label="Total Hours:" value={hours(total_hours)} />
    <Fact label="Overtime:" value={Number(overtime_hours) > 0 && hours(overtime_hours)} />
    {is_regularized && <Badge label="Regularized" />}
  </>
);
