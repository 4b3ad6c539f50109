import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { surchargeText } from '@/ui/amounts/percent';
import { PickerRow } from '@/ui/asking/PickerRow';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Badge } from '@/ui/kit';
import { colors, radius, spacing } from '@/ui/theme';
import { LOWERS_COST, RAISES_COST } from './costModifier';
import type { Heading, Option } from './pickerRows';

export const SecondLine = ({ children }: { children: string }) => (
  <Text numberOfLines={2} style={[cardStyles.small, styles.capitals]}>
    {children}
  </Text>
);

interface LookupPickerItemProps {
  isSelected: boolean;
  onSelect: () => void;
  option: Option;
  showCostModifier: boolean;
}

export function LookupPickerItem({ option, showCostModifier, isSelected, onSelect }: LookupPickerItemProps) {
  const badge = showCostModifier && surchargeText(option.cost_modifier);
  return (
    <PickerRow
      label={option.name}
      title={option.name}
      chosen={isSelected}
      onPress={onSelect}
      trailing={
        badge ? (
          <Badge
            label={badge}
            {...(badge.startsWith('+') ? RAISES_COST : LOWERS_COST)}
            style={styles.badge}
          />
        ) : null
      }
    >
      {option.description ? <SecondLine>{option.description}</SecondLine> : null}
    </PickerRow>
  );
}

export const GroupHeading = ({ heading, count }: Omit<Heading, 'id'>) => (
  <View style={[cardStyles.row, styles.heading]}>
    <Ionicons name="folder" size={16} color={colors.brand.primary} />
    <Text accessibilityRole="header" style={[cardStyles.fill, cardStyles.label]}>
      {heading}
    </Text>
    <Text style={cardStyles.small}>{count}</Text>
  </View>
);

export const NoMatch = ({ text, children }: { text: string; children?: ReactNode }) => (
  <View style={styles.noMatch}>
    <Ionicons name="search" size={32} color={colors.text.muted} />
    <Text style={[cardStyles.label, styles.centred]}>{text}</Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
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
