/*
 * Shows the current kind with its icon and, when pressed, lets the user choose another from a
 * list.
 */
import { choose } from '@/ui/asking/ChoiceSheet';
import { PickerField } from '@/ui/asking/PickerField';
import { IconTile } from '@/ui/cards/IconTile';
import type { Kind } from '../kinds';

interface KindFieldProps {
  label: string;
  kinds: readonly Kind[];
  kind: Kind;
  onChange: (value: string) => void;
}

export function KindField({ label, kinds, kind, onChange }: KindFieldProps) {
  async function ask() {
    // The tile comes after the spread, so it replaces the icon name that the kind brings along.
    const options = kinds.map((one) => ({
      ...one,
      icon: <IconTile icon={one.icon} color={one.color} size={32} />,
    }));
    const chosen = await choose({ title: label, options, selected: kind.value });
    // Without an answer the kind stays as it is and the parent hears nothing.
    if (chosen) onChange(chosen);
  }
  return (
    <PickerField
      label={label}
      value={kind.label}
      leading={<IconTile icon={kind.icon} color={kind.color} size={32} />}
      onPress={ask}
    />
  );
}
