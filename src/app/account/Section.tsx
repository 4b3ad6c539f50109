import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Toggle } from '@/ui/fields/Toggle';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';

interface SectionProps {
  title?: string;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A titled card of rows with a thin line between them. */
export function Section({ title, children, style }: SectionProps) {
  return (
    <View style={[styles.section, style]}>
      {title ? <SectionHeading title={title} capitals={title === title.toUpperCase()} /> : null}
      <Card style={styles.card}>{children}</Card>
    </View>
  );
}

interface RowProps {
  /** The row's place in an ordered list, before the icon. */
  position?: number;
  icon?: ReactNode;
  label: string;
  subtitle?: string;
  /** Stands at the right end. */
  value?: string;
  valueColor?: string;
  /** Something else at the right end, in place of the chevron of a row that can be pressed. */
  end?: ReactNode;
  onPress?: () => void;
  /** Makes the whole row a switch. */
  checked?: boolean;
  danger?: boolean;
  disabled?: boolean;
}

export function Row({
  position,
  icon,
  label,
  subtitle,
  value,
  valueColor,
  end,
  onPress,
  checked,
  danger,
  disabled,
}: RowProps) {
  const isSwitch = checked !== undefined;
  const ink = danger && { color: theme.colors.semantic.danger };
  const content = (
    <>
      {position === undefined ? null : <Text style={styles.position}>{position}</Text>}
      {icon ? <View style={[styles.icon, danger && styles.dangerIcon]}>{icon}</View> : null}
      <View style={[styles.texts, value !== undefined && styles.whole]}>
        <Text style={[styles.label, ink]}>{label}</Text>
        {subtitle ? <Text style={styles.subtitle}>{subtitle}</Text> : null}
      </View>
      {value === undefined ? null : (
        <Text numberOfLines={2} style={[styles.value, valueColor ? { color: valueColor } : null]}>
          {value}
        </Text>
      )}
      {isSwitch && (
        <View aria-hidden style={styles.switch}>
          <Toggle value={checked} disabled={disabled} />
        </View>
      )}
      {end === undefined && onPress && !isSwitch ? (
        <Ionicons name="chevron-forward" size={18} color={theme.colors.text.muted} />
      ) : (
        end
      )}
    </>
  );
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Pressable
      accessibilityRole={isSwitch ? 'switch' : 'button'}
      accessibilityLabel={label}
      aria-checked={checked}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, disabled && styles.disabled]}
    >
      {content}
    </Pressable>
  );
}

/** An emoji as a row's icon. */
export const RowSymbol = ({ children }: { children: string }) => (
  <Text aria-hidden style={styles.symbol}>
    {children}
  </Text>
);

export const RowIcon = ({ name }: { name: IconName }) => (
  <Ionicons name={name} size={18} color={theme.colors.brand.primaryDark} />
);

const styles = StyleSheet.create({
  section: { gap: theme.spacing.xs },
  // The lines between the rows are gaps, through which the card's colour shows.
  card: { padding: 0, gap: 1, overflow: 'hidden', backgroundColor: theme.colors.neutral.card },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    minHeight: 54,
    paddingHorizontal: 14,
    paddingVertical: 10,
    backgroundColor: theme.colors.neutral.white,
  },
  pressed: { backgroundColor: theme.colors.neutral.surface },
  disabled: { opacity: 0.6 },
  // The row takes the touch, for the switch as well.
  switch: { pointerEvents: 'none' },
  position: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  icon: {
    width: 34,
    height: 34,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.neutral.card,
  },
  symbol: { fontSize: 17, lineHeight: 24 },
  dangerIcon: { backgroundColor: theme.colors.semantic.dangerSoft },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
  // A long value takes a second line before it squeezes the label.
  whole: { flexShrink: 0 },
  label: { fontSize: 15, fontWeight: theme.fontWeight.medium, color: theme.colors.text.primary },
  subtitle: { fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
  value: {
    flexShrink: 1,
    minWidth: 0,
    fontSize: theme.fontSize.sm,
    lineHeight: 19,
    textAlign: 'right',
    color: theme.colors.text.secondary,
  },
});
