/*
 * A field that is pressed and not typed in, and a variant of it for choosing a kind. PickField
 * only shows what it is given and leaves the choosing to onPress; KindField supplies one that
 * opens a list and hands the answer to onChange. Neither keeps the value, so a choice shows once
 * the parent passes it back.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { choose } from '@/ui/asking/ChoiceSheet';
import { FieldFrame } from '@/ui/fields/FieldFrame';
import { theme } from '@/ui/theme';
import { KindTile } from '../cardParts';
import type { Kind } from '../looks';

interface PickFieldProps {
  label: string;
  required?: boolean;
  /**
   * When undefined, the placeholder takes its place, both on screen and in the accessibility
   * label.
   */
  value?: string;
  placeholder?: string;
  leading?: ReactNode;
  /**
   * Only turns the chevron, which a locked field doesn't have.
   */
  expanded?: boolean;
  /** Without it the field is locked. */
  onPress?: () => void;
}

/** A field whose value is chosen elsewhere. */
export const PickField = ({
  label,
  required,
  value,
  placeholder,
  leading,
  expanded,
  onPress,
}: PickFieldProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`${label}: ${value ?? placeholder}`}
    disabled={!onPress}
    onPress={onPress}
  >
    <FieldFrame label={label} required={required} locked={!onPress}>
      {leading}
      <Text numberOfLines={2} style={[styles.value, !value && styles.placeholder]}>
        {value ?? placeholder}
      </Text>
      {onPress && (
        <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={18} color={theme.colors.text.muted} />
      )}
    </FieldFrame>
  </Pressable>
);

interface KindFieldProps {
  label: string;
  kinds: readonly Kind[];
  kind: Kind;
  onChange: (value: string) => void;
}

export function KindField({ label, kinds, kind, onChange }: KindFieldProps) {
  async function ask() {
    // The order matters: the element has to overwrite the kind's own icon.
    const options = kinds.map((one) => ({ ...one, icon: <KindTile kind={one} size={32} /> }));
    const chosen = await choose({ title: label, options, selected: kind.value });
    // Skips a falsy answer, so onChange is called only with a chosen value.
    if (chosen) onChange(chosen);
  }
  return (
    <PickField label={label} value={kind.label} leading={<KindTile kind={kind} size={32} />} onPress={ask} />
  );
}

/**
 * Taking the free width pushes the chevron to the far end of the field.
 */
const styles = StyleSheet.create({
  value: { flex: 1, fontSize: theme.input.fontSize, color: theme.colors.text.primary },
  placeholder: { color: theme.colors.text.muted },
});
