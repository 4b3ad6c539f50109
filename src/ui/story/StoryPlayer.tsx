import { LinearGradient } from 'expo-linear-gradient';
import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from '../buttons/IconButton';
import { VorkaMark, VorkaWordmark } from '../VorkaMark';
import type { StoryDeck } from './useStoryDeck';

interface StoryPlayerProps {
  deck: StoryDeck;
  /** The words under the brand. */
  caption: string;
  /** The ground, from the top down. */
  colors: readonly [string, string];
  /** Fills the bars up to the present card. */
  accent?: string;
  /** Stands at the right end of the counter's line; without it the counter stands there. */
  besideCounter?: ReactNode;
  /** The card; while the deck is empty, what stands in its place. Sheets belong beside the player, out of its swipes' reach. */
  children: ReactNode;
}

const WHITE = '#FFFFFF';

/** The frame of a full-screen story: brand, buttons, one bar for each card, and the swipes. */
export function StoryPlayer({
  deck,
  caption,
  colors,
  accent = WHITE,
  besideCounter,
  children,
}: StoryPlayerProps) {
  const { top, bottom } = useSafeAreaInsets();
  const { count, index, finished } = deck;
  const reached = finished ? count : index + 1;
  return (
    <LinearGradient colors={colors} style={styles.ground}>
      {deck.focused && <StatusBar style="light" />}
      <View
        {...(count > 0 && deck.swipeHandlers)}
        style={[styles.frame, { paddingTop: top + 14, paddingBottom: bottom + 14 }]}
      >
        <View style={styles.row}>
          <View style={styles.brand}>
            <View style={styles.buttons}>
              <VorkaMark height={20} />
              <VorkaWordmark width={74} tone="light" />
            </View>
            <Text style={styles.caption}>{caption}</Text>
          </View>
          <IconButton look="veiled" icon="close" label="Close" onPress={deck.close} />
          {count > 0 && !finished && (
            <View style={styles.buttons}>
              <IconButton look="veiled" icon="chevron-back" label="Previous" onPress={deck.goPrev} />
              <IconButton look="veiled" icon="chevron-forward" label="Next" onPress={deck.goNext} />
            </View>
          )}
        </View>
        {count > 0 && (
          <>
            <View style={styles.bars}>
              {Array.from({ length: count }, (_, bar) => bar).map((bar) => (
                <View
                  key={bar}
                  style={[styles.bar, bar < reached && { backgroundColor: finished ? WHITE : accent }]}
                />
              ))}
            </View>
            <View style={[styles.row, !besideCounter && styles.atEnd]}>
              <Text style={styles.counter}>{`${reached} / ${count}`}</Text>
              {besideCounter}
            </View>
          </>
        )}
        {children}
      </View>
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1 },
  frame: { flex: 1, gap: 10, paddingHorizontal: 14, userSelect: 'none' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  atEnd: { justifyContent: 'flex-end' },
  brand: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    pointerEvents: 'none',
  },
  caption: { fontSize: 9, fontWeight: '700', letterSpacing: 1.2, color: 'rgba(255, 255, 255, 0.7)' },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  bars: { flexDirection: 'row', gap: 4, marginTop: 4 },
  bar: { flex: 1, height: 3, borderRadius: 2, backgroundColor: 'rgba(255, 255, 255, 0.22)' },
  counter: { fontSize: 12, fontWeight: '600', color: 'rgba(255, 255, 255, 0.8)' },
});
