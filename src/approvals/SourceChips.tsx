import Feather from '@expo/vector-icons/Feather';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/ui/theme';
import { APPROVAL_SOURCE_FILTERS } from './sourceFilters';

interface SourceChipsProps {
  selected: string;
  countOf: (key: string) => number;
  onSelect: (key: string) => void;
}

const { brand, neutral, text } = theme.colors;

/** One chip for each kind of request, with the number that waits. */
export function SourceChips({ selected, countOf, onSelect }: SourceChipsProps) {
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
      {APPROVAL_SOURCE_FILTERS.map(({ key, label, icon }) => {
        const active = key === selected;
        const ink = active ? neutral.white : text.secondary;
        const count = countOf(key);
        return (
          <Pressable
            key={key}
            accessibilityRole="button"
            accessibilityLabel={label}
            accessibilityState={{ selected: active }}
            onPress={() => onSelect(key)}
            style={[styles.chip, active && styles.active]}
          >
            <Feather name={icon} size={15} color={ink} />
            <Text style={[styles.label, { color: ink }]}>{label}</Text>
            {count > 0 && (
              <View style={[styles.count, active && styles.activeCount]}>
                <Text style={[styles.countText, { color: ink }]}>{count}</Text>
              </View>
            )}
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { gap: theme.spacing.xs, paddingHorizontal: theme.spacing.md, paddingVertical: theme.spacing.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 38,
    paddingHorizontal: 14,
    borderRadius: 19,
    borderWidth: 1,
    borderColor: neutral.border,
    backgroundColor: neutral.white,
  },
  active: { borderColor: brand.primary, backgroundColor: brand.primary },
  label: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.medium },
  count: {
    minWidth: 20,
    alignItems: 'center',
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 10,
    backgroundColor: neutral.card,
  },
  activeCount: { backgroundColor: 'rgba(255,255,255,0.25)' },
  countText: { fontSize: theme.fontSize.xs, fontWeight: theme.fontWeight.semibold },
});
