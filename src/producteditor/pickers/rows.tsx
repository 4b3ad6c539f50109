import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { surchargeText } from '@/ui/amounts/percent';
import { chosenState } from '@/ui/chosenState';
import { Badge } from '@/ui/kit';
import { colors, radius, spacing } from '@/ui/theme';
import { CHEAPER, DEARER, looks } from '../looks';
import type { Heading, Option } from './pickerRows';

interface PickerRowProps {
  label: string;
  isSelected?: boolean;
  onSelect: () => void;
  children: ReactNode;
}

export const PickerRow = ({ label, isSelected = false, onSelect, children }: PickerRowProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    {...chosenState(isSelected)}
    onPress={onSelect}
    style={({ pressed }) => [looks.row, styles.row, isSelected && styles.selected, pressed && looks.pressed]}
  >
    {children}
    {isSelected && <Ionicons name="checkmark-circle" size={20} color={colors.brand.primary} />}
  </Pressable>
);

export const ClearRow = ({ label, onSelect }: Pick<PickerRowProps, 'label' | 'onSelect'>) => (
  <PickerRow label={label} onSelect={onSelect}>
    <Text style={[looks.value, looks.muted]}>{label}</Text>
  </PickerRow>
);

export const SecondLine = ({ children }: { children: string }) => (
  <Text numberOfLines={2} style={[looks.small, styles.capitals]}>
    {children}
  </Text>
);

interface LookupPickerItemProps extends Pick<PickerRowProps, 'isSelected' | 'onSelect'> {
  option: Option;
  showCostModifier: boolean;
}

export function LookupPickerItem({ option, showCostModifier, ...row }: LookupPickerItemProps) {
  const badge = showCostModifier && surchargeText(option.cost_modifier);
  return (
    <PickerRow label={option.name} {...row}>
      <View style={looks.fill}>
        <Text style={looks.value}>{option.name}</Text>
        {option.description ? <SecondLine>{option.description}</SecondLine> : null}
      </View>
      {badge ? (
        <Badge label={badge} {...(badge.startsWith('+') ? DEARER : CHEAPER)} style={styles.badge} />
      ) : null}
    </PickerRow>
  );
}

export const GroupHeading = ({ heading, count }: Omit<Heading, 'id'>) => (
  <View style={[looks.row, styles.heading]}>
    <Ionicons name="folder" size={16} color={colors.brand.primary} />
    <Text accessibilityRole="header" style={[looks.fill, looks.label]}>
      {heading}
    </Text>
    <Text style={looks.small}>{count}</Text>
  </View>
);

export const NoMatch = ({ text, children }: { text: string; children?: ReactNode }) => (
  <View style={styles.noMatch}>
    <Ionicons name="search" size={32} color={colors.text.muted} />
    <Text style={[looks.label, styles.centred]}>{text}</Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: { minHeight: 48, paddingHorizontal: spacing.sm, paddingVertical: spacing.xs, borderRadius: radius.md },
  selected: { backgroundColor: colors.brand.primarySoft },
  capitals: { textTransform: 'capitalize' },
  badge: { alignSelf: 'center' },
  heading: {
    marginTop: spacing.xxs,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: radius.sm,
    backgroundColor: colors.neutral.card,
  },
  noMatch: { alignItems: 'center', gap: spacing.xs, padding: spacing.lg },
  centred: { textAlign: 'center' },
});
