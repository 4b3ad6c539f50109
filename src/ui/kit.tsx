/*
 * Draws the app's basic pieces: buttons, cards, badges, money texts and list rows, all sized and
 * coloured from the theme. The pieces hold no state; what they show follows from their props and,
 * for a button, from the surrounding surface's ink. A card marks its content as lying on paper, so
 * a frameless button inside it takes the dark accent, and the same button on the screen's ground
 * the light one. Wherever a caller may pass a `style`, it comes last and wins over the look chosen
 * here.
 */
import type { ReactElement, ReactNode } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { formatCurrency } from './amounts/money';
import { slopFor } from './buttons/touch';
import { Glyph, type GlyphName } from './Glyph';
import { Paper, useInk } from './ink';
import { theme } from './theme';

const { colors } = theme;

/**
 * Each variant is a function of the caller's colour, and an undefined colour falls back to the
 * variant's default. `ink` colours the label, the icons and the spinner, `face` the box. `tinted`
 * appends 1F as the alpha, 31 of 255 or about 12 %, so its colour must be a six-digit hex:
 * "#112233" becomes "#1122331F", while a colour name or an rgb() text would give no valid colour.
 */
const variants = {
  primary: (color: string = colors.brand.primary) => filled(color),
  danger: (color: string = colors.semantic.danger) => filled(color),
  secondary: (color: string = colors.brand.primary) => ({
    ink: color,
    face: { backgroundColor: colors.neutral.white, borderWidth: 1, borderColor: color },
  }),
  /** For "reject" or "cancel" beside the main button. */
  tinted: (color: string = colors.semantic.danger) => ({
    ink: color,
    face: { backgroundColor: `${color}1F` },
  }),
  /** Without a frame; the text colour suits the background, light or dark. */
  ghost: (color?: string) => ({ ink: color, face: null }),
};

/**
 * Declared below `variants`, which works because the functions there call it only when a button is
 * drawn, after the module has loaded.
 */
const filled = (backgroundColor: string) => ({
  ink: colors.neutral.white,
  face: { backgroundColor, ...theme.shadow.button },
});

interface ButtonProps {
  title: string;
  /** For a screen reader, where the title alone says too little. */
  label?: string;
  /**
   * Called without the press event, so a handler with optional parameters of its own doesn't
   * receive the event as the first one.
   */
  onPress: () => void;
  variant?: keyof typeof variants;
  size?: 'sm' | 'md' | 'lg';
  disabled?: boolean;
  /** Busy: a spinner in place of the label, and no further presses. */
  loading?: boolean;
  /** An icon's name, drawn in the label's colour, or an element of its own. */
  icon?: GlyphName | ReactElement | false;
  /**
   * Takes a name only, so it is always drawn in the label's colour; an element given as `icon`
   * keeps its own.
   */
  iconAfter?: GlyphName;
  /** In place of the variant's green or red. */
  color?: string;
  fullWidth?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Both `disabled` and `loading` stop presses, but only `disabled` fades the button. While it
 * loads, the spinner replaces the title and both icons, and the accessibility label stays, so a
 * screen reader can still name the button.
 */
export function Button({
  title,
  label = title,
  onPress,
  variant = 'primary',
  size = 'md',
  disabled = false,
  loading = false,
  icon,
  iconAfter,
  color,
  fullWidth = false,
  style,
}: ButtonProps) {
  const { accent } = useInk();
  // Only `ghost` without a colour leaves `ink` undefined, and then the accent of the surrounding
  // area steps in. The other variants have a default colour or white ink, so they look the same on
  // light and dark areas.
  const { face, ink = accent } = variants[variant](color);
  // Used as a minimum, since a title may wrap to two lines and the button must grow with it. The
  // hit slop is worked out from this same height.
  const minHeight = theme.button.height[size];
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled || loading}
      hitSlop={slopFor(minHeight)}
      onPress={() => onPress()}
      style={({ pressed }) => [
        styles.button,
        { minHeight, paddingHorizontal: theme.button.paddingHorizontal[size] },
        face,
        fullWidth && styles.fullWidth,
        pressed && styles.pressed,
        disabled && styles.disabled,
        style,
      ]}
    >
      {loading ? (
        <ActivityIndicator color={ink} />
      ) : (
        <>
          {icon && (
            <View style={styles.buttonIcon}>
              {typeof icon === 'string' ? <Glyph name={icon} size={18} color={ink} /> : icon}
            </View>
          )}
          <Text numberOfLines={2} style={[styles.buttonLabel, { color: ink }, disabled && styles.disabled]}>
            {title}
          </Text>
          {iconAfter && (
            <View style={styles.buttonIconAfter}>
              <Glyph name={iconAfter} size={18} color={ink} />
            </View>
          )}
        </>
      )}
    </Pressable>
  );
}

interface CardProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  elevated?: boolean;
}

/**
 * The card is white wherever it stands, so both forms wrap the content in `Paper`; otherwise
 * components that read the ink would choose light colours on white.
 */
export function Card({ children, style, onPress, elevated = false }: CardProps) {
  const look = [styles.card, elevated && theme.shadow.card, style];
  // Without a handler it is a plain view, so a screen reader doesn't announce a button that does
  // nothing.
  if (!onPress)
    return (
      <View style={look}>
        <Paper>{children}</Paper>
      </View>
    );
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [look, pressed && styles.pressed]}
    >
      <Paper>{children}</Paper>
    </Pressable>
  );
}

/**
 * Widened to any string as a key, with undefined as a possible result, so that a status without a
 * colour has to be handled where it is looked up.
 */
const statusBackgrounds: Readonly<Record<string, string | undefined>> = theme.statusColors;

interface BadgeProps {
  label: string;
  /** A status that the theme has colours for. Replaces both colours below. */
  status?: string;
  color?: string;
  backgroundColor?: string;
  /** Stands before the label. Not called `icon`: tables that are spread into a badge keep an icon's name there. */
  leading?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

export function Badge({ label, status, color, backgroundColor, leading, style }: BadgeProps) {
  // The theme keeps backgrounds under the status plus "Bg", so "paid" is looked up as "paidBg". A
  // status that isn't found gets the neutral card colour below and doesn't fall back to
  // `backgroundColor`.
  const background = status ? statusBackgrounds[`${status}Bg`] : backgroundColor;
  // With a status the label takes the primary text colour, and a `color` given beside it is
  // ignored.
  const ink = status ? colors.text.primary : color;
  return (
    <View style={[styles.badge, { backgroundColor: background ?? colors.neutral.card }, style]}>
      {leading}
      <Text style={[styles.badgeLabel, { color: ink ?? colors.text.secondary }]}>{label}</Text>
    </View>
  );
}

interface CurrencyProps {
  amount: number;
  /** The record's own currency code; without one the company's. */
  currency?: string | null;
  size?: 'sm' | 'md' | 'lg';
  color?: string;
  style?: StyleProp<TextStyle>;
}

/**
 * Without a colour of its own the text keeps the primary one from the styles. The amount goes to
 * `formatCurrency` unrounded, together with the record's currency.
 */
export function Currency({ amount, currency, size = 'md', color, style }: CurrencyProps) {
  return (
    <Text style={[styles.currency, { fontSize: currencySizes[size] }, color ? { color } : null, style]}>
      {formatCurrency(amount, currency)}
    </Text>
  );
}

const currencySizes = { sm: theme.fontSize.sm, md: theme.fontSize.base, lg: theme.fontSize.xl } as const;
/**
 * The keys are also the values that `trend` may have, so a new direction needs only an entry here.
 */
const trendColors = { up: colors.semantic.success, down: colors.semantic.danger } as const;

interface StatCardProps {
  label: string;
  value: string;
  trend?: keyof typeof trendColors;
  /**
   * Decides whether the trend line appears at all: a `trend` alone shows nothing, and a
   * `trendValue` alone is shown without a trend colour.
   */
  trendValue?: string;
  icon?: ReactNode;
  onPress?: () => void;
}

/** No screen uses it yet. */
export function StatCard({ label, value, trend, trendValue, icon, onPress }: StatCardProps) {
  return (
    <Card elevated onPress={onPress} style={styles.stat}>
      <View style={styles.statHead}>
        {icon && <View style={styles.statIcon}>{icon}</View>}
        <Text style={styles.statLabel}>{label}</Text>
      </View>
      <Text style={styles.statValue}>{value}</Text>
      {trendValue ? (
        <Text style={[styles.trend, trend && { color: trendColors[trend] }]}>{trendValue}</Text>
      ) : null}
    </Card>
  );
}

interface ListItemProps {
  title: string;
  subtitle?: string;
  value?: string;
  badge?: ReactNode;
  icon?: ReactNode;
  onPress?: () => void;
  rightElement?: ReactNode;
}

/**
 * The row is a `Pressable` even without a handler, but is then disabled and has no button role, so
 * it neither fades under a finger nor is announced as a button. An empty `subtitle` or `value`
 * leaves out its text, and with it the gap it would take.
 */
export function ListItem({ title, subtitle, value, badge, icon, onPress, rightElement }: ListItemProps) {
  return (
    <Pressable
      accessibilityRole={onPress ? 'button' : undefined}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.item, pressed && styles.pressed]}
    >
      {icon && <View style={styles.itemIcon}>{icon}</View>}
      <View style={styles.itemTexts}>
        <View style={styles.itemHead}>
          <Text style={styles.itemTitle}>{title}</Text>
          {badge}
        </View>
        {subtitle ? <Text style={styles.itemSubtitle}>{subtitle}</Text> : null}
      </View>
      {value ? <Text style={styles.itemValue}>{value}</Text> : null}
      {rightElement}
    </Pressable>
  );
}

/** No screen uses it yet. */
export function ScreenContainer({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  return <View style={[styles.screen, style]}>{children}</View>;
}

/**
 * Shared by the button's label and a list item's title and value. `as const` keeps the weight's
 * literal type, which a text style asks for.
 */
const strong = { fontSize: theme.fontSize.base, fontWeight: theme.fontWeight.semibold } as const;

/**
 * The list item's texts take all the free width, which pushes the value and the right element to
 * the end of the row. A badge does the opposite: `alignSelf` keeps it as narrow as its label, up
 * to the full width, where the label wraps.
 */
const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.button.radius,
  },
  buttonIcon: { marginLeft: 4, marginRight: 8 },
  buttonIconAfter: { marginLeft: 8 },
  buttonLabel: { ...strong, flexShrink: 1, textAlign: 'center' },
  fullWidth: { width: '100%' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.5 },
  card: {
    backgroundColor: colors.neutral.white,
    borderRadius: theme.card.radius,
    padding: theme.card.padding,
    borderWidth: theme.card.borderWidth,
    borderColor: theme.card.borderColor,
  },
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    maxWidth: '100%',
    paddingHorizontal: theme.badge.paddingHorizontal,
    paddingVertical: theme.badge.paddingVertical,
    borderRadius: theme.badge.radius,
  },
  badgeLabel: { flexShrink: 1, fontSize: theme.badge.fontSize, fontWeight: theme.badge.fontWeight },
  currency: { fontWeight: theme.fontWeight.semibold, color: colors.text.primary },
  stat: { gap: theme.spacing.xs },
  statHead: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs },
  statIcon: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
  statLabel: { fontSize: theme.fontSize.sm, color: colors.text.secondary, flexShrink: 1 },
  statValue: {
    fontSize: theme.fontSize.xxl,
    fontWeight: theme.fontWeight.semibold,
    color: colors.text.primary,
  },
  trend: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.medium },
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.md,
    backgroundColor: colors.neutral.white,
    borderBottomWidth: 1,
    borderBottomColor: colors.neutral.border,
  },
  itemIcon: {
    width: 40,
    height: 40,
    borderRadius: theme.radius.md,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brand.primarySoft,
  },
  itemTexts: { flex: 1, gap: theme.spacing.xxs },
  itemHead: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs },
  itemTitle: { ...strong, color: colors.text.primary, flexShrink: 1 },
  itemSubtitle: { fontSize: theme.fontSize.sm, color: colors.text.secondary },
  itemValue: { ...strong, color: colors.text.primary },
  screen: { flex: 1, backgroundColor: theme.screen.background, padding: theme.screen.padding },
});
