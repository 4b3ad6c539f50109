/*
 * Draws one month as a grid of pressable days and hands the pressed day to onChoose as a string.
 * The caller owns the chosen day and the visibility; the month on show is the one piece of state
 * kept here. That month goes through monthCells, which gives the day strings and the blank space
 * before them, and each day is then compared with the bounds, with today and with the choice.
 * Pressing a day does not hide the calendar: the caller does that by changing visible.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { Dialog } from '@/ui/asking/Dialog';
import { PeriodBar } from '@/ui/buttons/PeriodBar';
import { chosenState } from '@/ui/chosenState';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { dayOf, formatFullDate, formatMonthAndYear, monthFrom } from '@/ui/time/dates';
import { common } from '../commonStyles';
import { monthCells } from './monthCells';

interface MonthCalendarProps {
  visible: boolean;
  /** What the day is asked for. */
  caption?: string;
  day?: string | null;
  /**
   * Both bounds are themselves choosable days. They are compared as text, so they must be written
   * in the same form as the days from monthCells.
   */
  min?: string;
  max?: string;
  onChoose: (day: string) => void;
  onClose: () => void;
  /** With it the calendar has a bottom row: this button, which chooses no day, and "Today". */
  clear?: { label: string; onPress: () => void };
}

const WEEKDAYS = ['Su', 'Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa'];
/**
 * The side of a square day cell. Seven of them make the grid 7 * 38 = 266 wide, and half of one as
 * the radius turns the cell into a circle.
 */
const CELL = 38;
const RED = theme.colors.semantic.danger;

/** A day is picked from a month. It opens on the month that it showed last. */
export function MonthCalendar({
  visible,
  caption,
  day,
  min,
  max,
  onChoose,
  onClose,
  clear,
}: MonthCalendarProps) {
  // The first month is that of the chosen day, else that of the latest allowed day, else the
  // current one. This runs once per mount, so a later change of day does not move the calendar; a
  // caller that needs that must remount it with a new key, as DayRangePicker does.
  const [month, setMonth] = useState(() => monthFrom(dayOf(day ?? max ?? '') ?? new Date()));
  // This return has to follow useState: hooks must run on every render, and the month survives a
  // hidden spell because the component stays mounted.
  if (!visible) return null;
  const today = deviceToday();
  // A month that begins on a Wednesday has empty = 3, so a spacer 3 * 38 = 114 wide puts the 1st
  // in the fourth column.
  const { empty, days } = monthCells(month);
  const chooseToday = () => {
    // Without this step, a user who had paged away would find that other month again at the next
    // opening, although today was chosen.
    setMonth(monthFrom(new Date()));
    onChoose(deviceToday());
  };

  return (
    <Dialog onClose={onClose}>
      {caption ? <Text style={common.detail}>{caption}</Text> : null}

      <PeriodBar
        unit="month"
        title={formatMonthAndYear(month)}
        onStep={(step) => setMonth(monthFrom(month, step))}
      />

      <View style={styles.grid}>
        {WEEKDAYS.map((name) => (
          <Text key={name} style={[common.small, styles.weekday]}>
            {name}
          </Text>
        ))}
        <View style={{ width: empty * CELL }} />
        {days.map((each, before) => {
          const barred = (!!min && each < min) || (!!max && each > max);
          const chosen = each === day;
          // Later styles win. When today is also the chosen day, the number takes the inverse
          // colour, not red on a red circle.
          return (
            <Pressable
              key={each}
              accessibilityRole="button"
              accessibilityLabel={formatFullDate(each)}
              {...chosenState(chosen)}
              disabled={barred}
              onPress={() => onChoose(each)}
              style={[
                styles.day,
                each === today && styles.today,
                chosen && styles.chosen,
                barred && styles.barred,
              ]}
            >
              <Text style={[styles.number, each === today && { color: RED }, chosen && styles.chosenNumber]}>
                {before + 1}
              </Text>
            </Pressable>
          );
        })}
      </View>
      {clear && (
        <View style={common.spread}>
          <Button title={clear.label} variant="ghost" size="sm" onPress={clear.onPress} />
          <Button title="Today" size="sm" onPress={chooseToday} />
        </View>
      )}
    </Dialog>
  );
}

/**
 * The tallest case is a month of 31 days after 6 empty cells: 37 cells need six rows of seven.
 * With the 24 for the weekday names the grid is 6 * 38 + 24 = 252 high.
 */
const styles = StyleSheet.create({
  // Six weeks high in every month, so that the arrows stay under the finger.
  grid: {
    alignSelf: 'center',
    width: 7 * CELL,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'flex-start',
    height: 6 * CELL + 24,
  },
  weekday: { width: CELL, height: 24, textAlign: 'center' },
  day: { width: CELL, height: CELL, alignItems: 'center', justifyContent: 'center', borderRadius: CELL / 2 },
  today: { borderWidth: 1, borderColor: RED },
  chosen: { backgroundColor: RED },
  barred: { opacity: 0.3 },
  number: { fontSize: theme.fontSize.sm, color: theme.colors.text.primary },
  chosenNumber: { fontWeight: theme.fontWeight.bold, color: theme.colors.text.inverse },
});
