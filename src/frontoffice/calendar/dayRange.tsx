import { useState } from 'react';
import { deviceToday } from '@/app/company/tenantClock';
import { FilterTag } from '../FilterTag';
import type { DayRange } from '../sessions/sessionLists';
import { dateText } from '../sessions/wording';
import { MonthCalendar } from './MonthCalendar';

/** The state of a date filter: the first and last day, and which of the two is being picked. */
export function useDayRange(first: DayRange = {}) {
  const [days, setDays] = useState(first);
  const [picking, pick] = useState<keyof DayRange | null>(null);
  return { days, setDays, picking, pick, isSet: !!(days.from || days.to), clear: () => setDays({}) };
}

type DayRangeState = ReturnType<typeof useDayRange>;

/**
 * The calendar for the first or the last day. With `onward` it goes on to the last day once the first is chosen, unless there is a last day
 * already.
 */
export function DayRangePicker({
  range: { days, setDays, picking, pick },
  onward,
}: {
  range: DayRangeState;
  onward?: boolean;
}) {
  if (!picking) return null;
  const isStart = picking === 'from';
  return (
    <MonthCalendar
      key={picking}
      visible
      caption={isStart ? 'From' : 'To'}
      day={days[picking]}
      min={isStart ? undefined : days.from}
      max={(isStart && days.to) || deviceToday()}
      onClose={() => pick(null)}
      onChoose={(day) => {
        setDays({ ...days, [picking]: day });
        pick(onward && isStart && !days.to ? 'to' : null);
      }}
    />
  );
}

export function DayRangeTag({ range, onPress }: { range: DayRangeState; onPress: () => void }) {
  if (!range.isSet) return null;
  const text = [range.days.from, range.days.to].map((day) => (day ? dateText(day) : '...')).join(' → ');
  return (
    <FilterTag
      icon="calendar-outline"
      text={text}
      onPress={onPress}
      clearLabel="Clear dates"
      onClear={range.clear}
    />
  );
}
