/*
 * Shows the product filters as a row of chips and opens a sheet for those that need a choice. The
 * filters themselves belong to the parent: a change is merged into the current ones and handed up
 * through onChange, and the chips redraw from the props that come back. Only the question of which
 * sheet is open is kept here, so switching away from the bar loses an open sheet but no filter.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { chosenState } from '@/ui/chosenState';
import type { IconName } from '@/ui/iconName';
import { colors, QUIBO_GREEN_BOTTOM } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { dayOf } from '@/ui/time/dates';
import { DaySheet, VendorSheet } from './FilterSheets';
import { type Catalogue, NO_FILTERS, type ProductFilters } from './productList';

interface FilterBarProps {
  catalogue: Catalogue;
  filters: ProductFilters;
  onChange: (filters: ProductFilters) => void;
}

/**
 * Gives the chip's plain name when the day is null or dayOf finds no date in it, so an unset
 * filter reads "From" or "To".
 */
function dayLabel(day: string | null, otherwise: string) {
  const date = day && dayOf(day);
  return date ? formatPattern(date, 'dd MMM') : otherwise;
}

/**
 * The memo pays off because HubLists passes a memoised catalogue, its filter state and a state
 * setter, none of which change when only the tab's scroll or header measure does.
 */
export const FilterBar = memo(({ catalogue: { vendors, counts }, filters, onChange }: FilterBarProps) => {
  // One value for all three sheets, so two can't be open at once; null means none is.
  const [sheet, setSheet] = useState<'vendor' | 'from' | 'to' | null>(null);
  const { vendor, from, to, incompleteOnly } = filters;
  const close = () => setSheet(null);
  // Fields left out of the change keep their value: with vendor "Teak" set, a change of from
  // leaves "Teak" in place. The Clear chip passes NO_FILTERS, which names all four fields and so
  // resets them together. Choosing in a sheet also comes through here, which is what closes it.
  const set = (change: Partial<ProductFilters>) => {
    onChange({ ...filters, ...change });
    close();
  };
  // The cross appears only while the filter has a value. Chip takes the presence of onClear as the
  // sign that it is active, so it must stay undefined for an unset filter.
  const chipOf = (name: 'vendor' | 'from' | 'to') => ({
    onPress: () => setSheet(name),
    onClear: filters[name] ? () => set({ [name]: null }) : undefined,
  });
  // Serves both the chip and its cross, since the cross is there only while the filter is on.
  const toggleIncomplete = () => set({ incompleteOnly: !incompleteOnly });
  return (
    <>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.bar}
      >
        <Chip icon="business-outline" label={vendor ?? 'Vendor'} {...chipOf('vendor')} />
        <Chip icon="calendar-outline" label={dayLabel(from, 'From')} {...chipOf('from')} />
        <Chip icon="calendar-outline" label={dayLabel(to, 'To')} {...chipOf('to')} />
        <Chip
          icon="alert-circle-outline"
          label={counts.incomplete ? `Incomplete (${counts.incomplete})` : 'Incomplete'}
          onPress={toggleIncomplete}
          onClear={incompleteOnly ? toggleIncomplete : undefined}
        />
        {Object.values(filters).some(Boolean) && (
          <Chip
            icon="close-circle-outline"
            label="Clear"
            color={colors.semantic.danger}
            onPress={() => set(NO_FILTERS)}
          />
        )}
      </ScrollView>
      {sheet === 'vendor' && (
        <VendorSheet
          vendors={vendors}
          chosen={vendor}
          onChoose={(name) => set({ vendor: name })}
          onClose={close}
        />
      )}
      {sheet === 'from' && (
        <DaySheet
          title="From Date"
          day={from}
          max={to ?? deviceToday()}
          onDone={(day) => set({ from: day })}
          onClose={close}
        />
      )}
      {sheet === 'to' && (
        <DaySheet
          title="To Date"
          day={to}
          min={from ?? undefined}
          max={deviceToday()}
          onDone={(day) => set({ to: day })}
          onClose={close}
        />
      )}
    </>
  );
});

interface ChipProps {
  icon: IconName;
  label: string;
  color?: string;
  onPress: () => void;
  /** Takes the filter away. Left out while the chip filters nothing. */
  onClear?: () => void;
}

/**
 * The default colour reads onClear, so onClear has to stay before color in this list: defaults are
 * worked out from left to right. A colour passed in wins, as with the red Clear chip, which has no
 * onClear and so never looks active.
 */
function Chip({
  icon,
  label,
  onPress,
  onClear,
  color = onClear ? QUIBO_GREEN_BOTTOM : colors.text.secondary,
}: ChipProps) {
  return (
    <View style={[styles.chip, onClear && styles.active]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={label}
        {...chosenState(!!onClear)}
        onPress={onPress}
        style={styles.subject}
      >
        <Ionicons name={icon} size={14} color={color} />
        <Text numberOfLines={1} style={[styles.label, { color }]}>
          {label}
        </Text>
      </Pressable>
      {onClear && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`Clear ${label}`}
          hitSlop={8}
          onPress={onClear}
          style={styles.clear}
        >
          <Ionicons name="close" size={16} color={color} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: 8, paddingHorizontal: 16 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 18,
    backgroundColor: colors.neutral.white,
  },
  active: { backgroundColor: '#FCD34D' },
  subject: { flexDirection: 'row', alignItems: 'center', gap: 5, height: 36, paddingHorizontal: 12 },
  label: { maxWidth: 140, fontSize: 13, fontWeight: '600' },
  clear: { paddingRight: 10 },
});
