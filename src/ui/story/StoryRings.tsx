/*
 * Draws a horizontal strip of gradient circles and tells the caller which one was pressed. The
 * parent owns the items, the label colours and what opening means; nothing is kept here between
 * renders. Each item becomes a button with an icon on a disc inside its ring, and `anchor`
 * switches the colours of disc, icon and label together.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { IconName } from '../iconName';

/**
 * `tint` and `soft` have no effect on an anchor, which is drawn white on dark green.
 */
export interface StoryRingItem {
  key: string;
  label: string;
  icon: IconName;
  tint: string;
  soft: string;
  ring: readonly [string, string];
  /** Opens a whole deck. */
  anchor?: boolean;
  badge?: boolean;
  /** Spoken in place of the label. */
  a11y?: string;
}

export interface StoryRingsProps<Item = StoryRingItem> {
  items: readonly Item[];
  /** The label colours of anchors and of the others. */
  ink: string;
  inkSoft: string;
  /**
   * Gets the position in `items`, not the `key`, so the receiver must count in the same order.
   */
  onOpen: (index: number) => void;
}

/** A row of rings, each of which opens a story. */
export function StoryRings({ items, ink, inkSoft, onOpen }: StoryRingsProps) {
  if (!items.length) return null;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
      {items.map(({ key, label, icon, tint, soft, ring, anchor, badge, a11y }, index) => (
        <Pressable
          key={key}
          accessibilityRole="button"
          accessibilityLabel={a11y ?? label}
          onPress={() => onOpen(index)}
          style={styles.item}
        >
          <LinearGradient colors={ring} start={{ x: 0, y: 0 }} end={{ x: 1, y: 1 }} style={styles.ring}>
            <View style={[styles.inside, { backgroundColor: anchor ? '#14532D' : soft }]}>
              <Ionicons name={icon} size={24} color={anchor ? '#FFFFFF' : tint} />
            </View>
          </LinearGradient>
          {badge && <View style={styles.badge} />}
          <Text
            numberOfLines={1}
            style={[styles.label, anchor ? { color: ink, fontWeight: '800' } : { color: inkSoft }]}
          >
            {label}
          </Text>
        </Pressable>
      ))}
    </ScrollView>
  );
}

/**
 * Without `as const`, 'center' would widen to string, which the style types refuse.
 */
const centred = { alignItems: 'center', justifyContent: 'center' } as const;

/**
 * A ring of 64 around a disc of 58 shows 3 points of gradient on each side. Labels of 86 in items
 * of 72 with a gap of 16 still end 2 points apart.
 */
const styles = StyleSheet.create({
  row: { gap: 16, paddingHorizontal: 16 },
  item: { width: 72, alignItems: 'center', gap: 6 },
  ring: { ...centred, width: 64, height: 64, borderRadius: 32 },
  inside: { ...centred, width: 58, height: 58, borderRadius: 29, borderWidth: 3, borderColor: '#FFFFFF' },
  badge: {
    position: 'absolute',
    top: 2,
    right: 6,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    backgroundColor: '#22C55E',
  },
  // A label may use the gap between two rings.
  label: { width: 86, maxWidth: 86, fontSize: 12, fontWeight: '600', textAlign: 'center' },
});
