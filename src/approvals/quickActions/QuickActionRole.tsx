/*
 * Draws the summary at the top of the shortcuts: a card with the person, the role and the offline
 * switch, and a row of counts. Neither part keeps state; the values come in as props, and the
 * switch merely reports that it was pressed.
 */
import Feather from '@expo/vector-icons/Feather';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { keyInWords } from '@/ui/words';

const { colors, fontSize, fontWeight, spacing } = theme;

/**
 * No new value is passed to onToggle, so the owner has to flip its own flag.
 */
interface RoleCardProps {
  name: string;
  role: string;
  offline: boolean;
  onToggle: () => void;
}

/** Whose shortcuts these are, with the switch for working offline. */
export function RoleCard({ name, role, offline, onToggle }: RoleCardProps) {
  // Used for the icon and, with "20" appended, for the tint behind it. The suffix is read as the
  // alpha of an eight-digit hex colour, 32 of 255 or about 13 percent, so these theme colours must
  // be written with six hex digits.
  const color = offline ? colors.semantic.danger : colors.semantic.success;
  // The switch counts as on while offline is true, which is why its label is "Offline".
  return (
    <Card style={styles.role}>
      <IconTile
        round
        icon="feather:user"
        color={colors.brand.primary}
        background={colors.brand.primarySoft}
      />
      <View style={styles.texts}>
        <Text style={styles.name}>{name}</Text>
        <Text style={styles.roleText}>{keyInWords(role)}</Text>
      </View>
      <Pressable
        accessibilityRole="switch"
        accessibilityLabel="Offline"
        aria-checked={offline}
        onPress={onToggle}
        style={[styles.toggle, { backgroundColor: `${color}20` }]}
      >
        <Feather name={offline ? 'wifi-off' : 'wifi'} size={18} color={color} />
      </Pressable>
    </Card>
  );
}

/**
 * The cards follow the order in which the keys were written, and each key serves as label and
 * React key. A key that looks like a whole number would move to the front, as JavaScript orders
 * such keys first.
 */
export function Figures({ figures }: { figures: Readonly<Record<string, number>> }) {
  return (
    <View style={styles.figures}>
      {Object.entries(figures).map(([label, figure]) => (
        <Card key={label} style={styles.figure}>
          <Text style={styles.number}>{figure}</Text>
          <Text style={styles.label}>{label}</Text>
        </Card>
      ))}
    </View>
  );
}

/**
 * With flex 1 the figures share the row equally, however many there are. The toggle's radius is
 * half its side of 44, which makes it a circle.
 */
const styles = StyleSheet.create({
  role: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1 },
  name: { fontSize: fontSize.base, fontWeight: fontWeight.semibold, color: colors.text.primary },
  roleText: { fontSize: fontSize.sm, color: colors.text.secondary },
  toggle: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  figures: { flexDirection: 'row', gap: spacing.sm },
  figure: { flex: 1, alignItems: 'center', paddingHorizontal: spacing.xxs, paddingVertical: spacing.sm },
  number: { fontSize: fontSize.xl, fontWeight: fontWeight.bold, color: colors.text.primary },
  label: { fontSize: fontSize.xs, textAlign: 'center', color: colors.text.secondary },
});
