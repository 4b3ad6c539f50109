import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';

const { colors } = theme;

interface SectionProps {
  title: string;
  icon: string;
  badge?: string | false;
  isExpanded: boolean;
  /** Without it the section is always open. */
  onToggle?: () => void;
  children: ReactNode;
}

export function CollapsibleSection({ title, icon, badge, isExpanded, onToggle, children }: SectionProps) {
  return (
    <Card style={styles.section}>
      <Pressable
        accessibilityRole={onToggle ? 'button' : 'header'}
        aria-expanded={onToggle && isExpanded}
        onPress={onToggle}
        style={styles.head}
      >
        <Text aria-hidden>{icon}</Text>
        <Text style={[formStyles.strong, formStyles.fill]}>{title}</Text>
        {badge ? (
          <Badge
            label={badge}
            color={colors.brand.primaryDark}
            backgroundColor={colors.brand.primarySoft}
            style={styles.badge}
          />
        ) : null}
        {onToggle && (
          <Feather name={isExpanded ? 'chevron-up' : 'chevron-down'} size={18} color={colors.text.muted} />
        )}
      </Pressable>
      {isExpanded && <View style={styles.body}>{children}</View>}
    </Card>
  );
}

interface OptionPickerProps {
  label: string;
  value: string;
  options: readonly { value: string; label: string }[];
  onSelect?: (value: string) => void;
}

export const OptionPicker = ({ label, value, options, onSelect }: OptionPickerProps) => (
  <View style={formStyles.group}>
    <Text style={formStyles.label}>{label}</Text>
    <ChoiceChips options={options} selected={value} onSelect={(chosen) => onSelect?.(chosen)} />
  </View>
);

export const formStyles = StyleSheet.create({
  strong: { fontSize: 15, fontWeight: theme.fontWeight.semibold, color: colors.text.primary },
  label: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.medium, color: colors.text.secondary },
  hint: { flexShrink: 1, fontSize: theme.fontSize.xs, color: colors.text.secondary },
  group: { gap: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  pair: { flexDirection: 'row', gap: 12 },
  fill: { flex: 1, minWidth: 0 },
});

const styles = StyleSheet.create({
  section: { padding: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 52, paddingHorizontal: 14 },
  badge: { alignSelf: 'center' },
  body: { gap: 12, paddingHorizontal: 14, paddingBottom: 14 },
});
