import { MonthCalendar } from './MonthCalendar';

interface DayFilterCalendarProps {
  visible: boolean;
  day: string | null;
  /** The button that chooses no day. */
  clearLabel: string;
  onChange: (day: string | null) => void;
  onClose: () => void;
}

/** Narrows a list to one day; every choice closes it. */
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
