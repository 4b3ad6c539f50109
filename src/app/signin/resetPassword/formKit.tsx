import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, type Ref, useState } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import type { IconName } from '@/ui/iconName';
import { legacyTheme } from './legacyTheme';

const { colors, spacing, borderRadius, typography, shadows } = legacyTheme;

/** Leaves the font family out: few phones have the theme's, so the system's own is used. */
export function inSystemFace<Style extends { fontFamily: string }>({ fontFamily: _, ...style }: Style) {
  return style;
}

const variants = {
  primary: { fill: { backgroundColor: colors.primary[600] }, ink: colors.text.primary, sign: '#FFFFFF' },
  secondary: { fill: { backgroundColor: colors.slate[600] }, ink: colors.text.primary, sign: '#FFFFFF' },
  outline: {
    fill: { borderWidth: 1, borderColor: colors.primary[600] },
    ink: colors.primary[600],
    sign: colors.primary[600],
  },
} as const;

const sizes = {
  sm: { space: { paddingVertical: 8, paddingHorizontal: 16 }, text: 14, icon: 16 },
  md: { space: { paddingVertical: 12, paddingHorizontal: 24 }, text: 16, icon: 20 },
  lg: { space: { paddingVertical: 16, paddingHorizontal: 32 }, text: 18, icon: 24 },
} as const;

interface ButtonProps {
  title: string;
  onPress: () => void;
  variant?: keyof typeof variants;
  size?: keyof typeof sizes;
  disabled?: boolean;
  loading?: boolean;
  icon?: IconName;
  style?: StyleProp<ViewStyle>;
}

export function Button({
  title,
  onPress,
  variant = 'primary',
  size = 'md',
  disabled = false,
  loading = false,
  icon,
  style,
}: ButtonProps) {
  const { fill, ink, sign } = variants[variant];
  const { space, text, icon: iconSize } = sizes[size];
  const resting = disabled || loading;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-busy={loading}
      disabled={resting}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        fill,
        space,
        pressed && styles.pressed,
        resting && styles.resting,
        style,
      ]}
    >
      {loading ? (
        <ActivityIndicator color={sign} />
      ) : (
        <>
          {icon && <Ionicons name={icon} size={iconSize} color={sign} />}
          <Text style={[styles.title, { fontSize: text, color: ink }]}>{title}</Text>
        </>
      )}
    </Pressable>
  );
}

interface InputProps extends Omit<TextInputProps, 'style'> {
  ref?: Ref<TextInput>;
  label?: string;
  error?: string;
  icon?: IconName;
  /** Hides the text at first and adds a button that shows it. */
  showPasswordToggle?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<TextStyle>;
}

export function Input({
  label,
  error,
  icon,
  showPasswordToggle = false,
  secureTextEntry,
  containerStyle,
  style,
  ...input
}: InputProps) {
  const [hidden, setHidden] = useState(true);
  return (
    <View style={[styles.block, containerStyle]}>
      {label ? <Text style={styles.label}>{label}</Text> : null}
      <View style={[styles.field, error ? styles.wrong : null]}>
        {icon && <Ionicons name={icon} size={20} color={colors.slate[400]} style={styles.icon} />}
        <TextInput
          accessibilityLabel={label}
          placeholderTextColor={colors.slate[400]}
          {...input}
          secureTextEntry={showPasswordToggle ? hidden : secureTextEntry}
          style={[styles.input, icon && styles.afterIcon, showPasswordToggle && styles.beforeToggle, style]}
        />
        {showPasswordToggle && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`${hidden ? 'Show' : 'Hide'} ${label ?? 'password'}`}
            hitSlop={10}
            onPress={() => setHidden(!hidden)}
            style={styles.toggle}
          >
            <Ionicons name={hidden ? 'eye-off-outline' : 'eye-outline'} size={22} color={colors.slate[400]} />
          </Pressable>
        )}
      </View>
      {error ? (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      ) : null}
    </View>
  );
}

interface CardProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
}

/** No screen uses it yet. */
export function Card({ children, style, onPress }: CardProps) {
  if (!onPress) return <View style={[styles.card, style]}>{children}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.card, pressed && styles.pressed, style]}
    >
      {children}
    </Pressable>
  );
}

const small = inSystemFace(typography.body.small);

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: borderRadius.md,
  },
  title: inSystemFace(typography.button.medium),
  pressed: { opacity: 0.7 },
  resting: { opacity: 0.5 },
  block: { marginBottom: spacing[4] },
  label: { ...small, fontWeight: '600', marginBottom: spacing[1], color: colors.text.primary },
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: colors.dark.border,
    borderRadius: borderRadius.md,
    backgroundColor: colors.dark.surface,
  },
  wrong: { borderColor: colors.error.DEFAULT },
  icon: { marginLeft: spacing[4] },
  input: {
    ...inSystemFace(typography.body.medium),
    flex: 1,
    minWidth: 0,
    paddingVertical: spacing[3],
    paddingHorizontal: spacing[4],
    color: colors.text.primary,
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
  afterIcon: { paddingLeft: spacing[2] },
  beforeToggle: { paddingRight: 0 },
  toggle: { paddingHorizontal: spacing[4] },
  error: { ...small, marginTop: spacing[1], color: colors.error.DEFAULT },
  card: {
    padding: spacing[4],
    borderRadius: borderRadius.lg,
    backgroundColor: colors.dark.surface,
    ...shadows.sm,
  },
});
