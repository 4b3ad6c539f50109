import { MonthCalendar } from './MonthCalendar';

interface DayFilterCalendarProps {
  visible: boolean;
  day: string | null;
  /** The button that chooses no day. */
  clearLabel: string;
  onChange: (day: string | null) => void;
  onClose: () => void;
}

/** The calendar that filters a list by one day. Every choice closes it. */
export function DayFilterCalendar({ clearLabel, onChange, ...calendar }: DayFilterCalendarProps) {
  const choose = (day: string | null) => {
    onChange(day);
    calendar.onClose();
  };
  return (
    <MonthCalendar
      {...calendar}
      onChoose={choose}
      clear={{ label: clearLabel, onPress: () => choose(null) }}
    />
  );
}
