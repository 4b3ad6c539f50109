/*
 * Shows the menu in which the quote list is narrowed by status and by date. It holds no choice of
 * its own: selections are read from the `filters` passed in and written straight back through
 * their setters, so the owner of the filters sees each one at once. Picking an option closes the
 * menu, except for custom dates, which need a second step.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { DateField } from '@/platform/dateField/DateField';
import { Dot } from '@/ui/cards/Dot';
import { Button } from '@/ui/kit';
import { MenuOptions } from '@/ui/list/OptionMenu';
import { HeaderMenu, type MenuPlace } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import { QUOTE_DATE_OPTIONS, QUOTE_STATUS_OPTIONS } from './quoteFilters';
import type { QuoteFilters } from './useQuoteFilters';

export function QuoteFilterMenu({ visible, top, onClose, filters }: MenuPlace & { filters: QuoteFilters }) {
  const statuses = QUOTE_STATUS_OPTIONS.map(({ key, label, color }) => ({
    key,
    label,
    icon: <Dot color={color} size={10} />,
  }));
  const calendar = <Ionicons name="calendar-outline" size={16} color={theme.colors.text.secondary} />;
  const dates = QUOTE_DATE_OPTIONS.map(({ key, label }) => ({ key, label, icon: calendar }));
  const { status, setStatus, dateKey, setDateKey } = filters;
  return (
    <HeaderMenu visible={visible} top={top} onClose={onClose}>
      <MenuOptions
        title="STATUS"
        options={statuses}
        selected={status}
        onSelect={(key) => {
          setStatus(key);
          onClose();
        }}
      />
      <View style={styles.divider} />
      <MenuOptions
        title="DATE"
        options={dates}
        selected={dateKey}
        onSelect={(key) => {
          setDateKey(key);
          // For "custom" the menu stays open, since the fields for the two days only appear below
          // once that option is selected.
          if (key !== 'custom') onClose();
        }}
      />
      {dateKey === 'custom' && <CustomDays filters={filters} onDone={onClose} />}
    </HeaderMenu>
  );
}

/**
 * The fields limit each other: with "To" on the 10th, "From" can be at most the 10th, and "To"
 * can't go before "From". Neither goes past today. Each picked day is written to the filters
 * immediately, keeping the other one; "Done" merely closes the menu.
 */
function CustomDays({
  filters: { custom, setCustom },
  onDone,
}: {
  filters: QuoteFilters;
  onDone: () => void;
}) {
  const today = deviceToday();
  return (
    <View style={styles.custom}>
      <DateField
        label="From"
        placeholder="Select date"
        value={custom.from ?? null}
        max={custom.to ?? today}
        onChange={(from) => setCustom({ ...custom, from })}
      />
      <DateField
        label="To"
        placeholder="Select date"
        value={custom.to ?? null}
        min={custom.from}
        max={today}
        onChange={(to) => setCustom({ ...custom, to })}
      />
      <Button title="Done" size="sm" onPress={onDone} />
    </View>
  );
}

const styles = StyleSheet.create({
  divider: { height: 1, marginVertical: 6, backgroundColor: theme.colors.neutral.border },
  custom: { gap: 10, padding: 12 },
});
