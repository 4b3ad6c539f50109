import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { DateField } from '@/platform/DateField';
import { Button } from '@/ui/kit';
import { HeaderMenu, MenuRow } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import { QUOTE_DATE_OPTIONS, QUOTE_STATUS_OPTIONS } from './quoteFilters';
import type { QuoteFilters } from './useQuoteFilters';

interface QuoteFilterMenuProps {
  visible: boolean;
  top: number;
  onClose: () => void;
  filters: QuoteFilters;
}

const check = <Ionicons name="checkmark" size={18} color={theme.colors.brand.primary} />;

export function QuoteFilterMenu({ visible, top, onClose, filters }: QuoteFilterMenuProps) {
  const { status, setStatus, dateKey, setDateKey } = filters;
  return (
    <HeaderMenu visible={visible} top={top} onClose={onClose}>
      <Text style={styles.section}>STATUS</Text>
      {QUOTE_STATUS_OPTIONS.map(({ key, label, color }) => (
        <MenuRow
          key={key}
          icon={<View style={[styles.swatch, { backgroundColor: color }]} />}
          label={label}
          selected={key === status}
          check={check}
          onPress={() => {
            setStatus(key);
            onClose();
          }}
        />
      ))}
      <View style={styles.divider} />
      <Text style={styles.section}>DATE</Text>
      {QUOTE_DATE_OPTIONS.map(({ key, label }) => (
        <MenuRow
          key={key}
          icon={<Ionicons name="calendar-outline" size={16} color={theme.colors.text.secondary} />}
          label={label}
          selected={key === dateKey}
          check={check}
          onPress={() => {
            setDateKey(key);
            if (key !== 'custom') onClose();
          }}
        />
      ))}
      {dateKey === 'custom' && <CustomDays filters={filters} onDone={onClose} />}
    </HeaderMenu>
  );
}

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
  section: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    fontSize: 11,
    fontWeight: theme.fontWeight.semibold,
    letterSpacing: 1,
    color: theme.colors.text.muted,
  },
  swatch: { width: 12, height: 12, borderRadius: 6 },
  divider: { height: 1, marginVertical: 6, backgroundColor: theme.colors.neutral.border },
  custom: { gap: 10, padding: 12 },
});
