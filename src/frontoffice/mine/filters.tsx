/*
 * Lets the user narrow a list of sessions by status and by days, and shows what is narrowed.
 * StatusMenu writes the chosen key straight into the `mine` object, and FilterBar reads the same
 * object back to show tags that can be cleared. Neither component keeps state of its own, so menu,
 * tags and list agree as long as they are given the same `mine`. The parent learns of a pressed
 * tag through callbacks and decides whether the row of day buttons is shown.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { onGround } from '@/ui/ink';
import { Button } from '@/ui/kit';
import { OptionMenu } from '@/ui/list/OptionMenu';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import { DayRangeTag } from '../calendar/dayRange';
import { common } from '../commonStyles';
import { FilterTag } from '../FilterTag';
import { dateText } from '../sessions/wording';
import type { MySessions } from './useMySessions';

/**
 * The keys apart from 'all' are compared with a session's stored status and sent along when
 * sessions are loaded, so their spelling must match the stored one. 'all' stands for no filter.
 */
const STATUSES = [
  { key: 'all', label: 'All Sessions', icon: 'grid-outline' },
  { key: 'active', label: 'Active', icon: 'radio-button-on-outline' },
  { key: 'completed', label: 'Completed', icon: 'checkmark-circle-outline' },
  { key: 'transferred', label: 'Transferred', icon: 'swap-horizontal-outline' },
  { key: 'abandoned', label: 'Abandoned', icon: 'close-circle-outline' },
] as const;

/**
 * Tests for undefined rather than for a falsy count, so zero still shows, as in "Active (0)",
 * while an unknown count leaves the bare label.
 */
const counted = (label: string, count?: number) => (count === undefined ? label : `${label} (${count})`);

export function StatusMenu({ mine, ...menu }: MenuPlace & { mine: MySessions }) {
  return (
    <OptionMenu
      {...menu}
      title="Filter by Status"
      options={STATUSES.map(({ key, label, icon }) => ({
        key,
        label: counted(label, mine.count(key)),
        icon: <Ionicons name={icon} size={16} color={theme.colors.text.secondary} />,
      }))}
      selected={mine.status}
      onSelect={mine.setStatus}
    />
  );
}

interface FilterBarProps {
  mine: MySessions;
  /**
   * Governs the day buttons alone; a range that is already set keeps its place among the tags when
   * this is false.
   */
  datesShown: boolean;
  onStatus: () => void;
  onDates: () => void;
}

/** The filters that are set, and the row for choosing the days. */
export function FilterBar({
  mine: { range, status, setStatus, count },
  datesShown,
  onStatus,
  onDates,
}: FilterBarProps) {
  // Stays undefined for 'all', which is why clearing the status, by setting it to 'all', takes the
  // tag away.
  const option = STATUSES.find(({ key }) => key === status && key !== 'all');
  // Either end may still be open, so each button falls back on its own word.
  const { from, to } = range.days;
  return (
    <View style={common.head}>
      {(option || range.isSet) && (
        <View style={common.wrap}>
          {option && (
            <FilterTag
              icon={option.icon}
              text={counted(option.label, count(status))}
              onPress={onStatus}
              clearLabel="Clear status"
              onClear={() => setStatus('all')}
            />
          )}
          <DayRangeTag range={range} onPress={onDates} />
        </View>
      )}
      {datesShown && (
        <View style={common.row}>
          <Button
            title={from ? dateText(from) : 'From'}
            variant="secondary"
            size="sm"
            style={styles.day}
            onPress={() => range.pick('from')}
          />
          <Text style={styles.arrow}>→</Text>
          <Button
            title={to ? dateText(to) : 'To'}
            variant="secondary"
            size="sm"
            style={styles.day}
            onPress={() => range.pick('to')}
          />
          {range.isSet && (
            <IconButton
              small
              icon="close-circle"
              label="Clear both dates"
              color="#F87171"
              onPress={range.clear}
            />
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  day: { flex: 1, paddingHorizontal: 2 },
  arrow: { color: onGround.text },
});
