/*
 * Draws the two navigation aids above a deck of stories: chips that jump to the overview or to a
 * chapter, and a strip of bars that marks the current story within the loaded page. Both only read
 * the deck they are given; the chips move it by calling its own methods.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { dotted } from '@/ui/words';
import { FeedChip } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedText } from '../feedTheme';
import { THREAD_STORY_PAGE_SIZE } from './deckPosition';
import type { ThreadDeck } from './useThreadDeck';

/**
 * The chosen chip is found by identity, so `deck.chapter` must be the very object from
 * `deck.chapters` and not a copy. The offsets serve as keys and must differ between chapters.
 */
export function ChapterRail({ deck }: { deck: ThreadDeck }) {
  if (!deck.chapters.length) return null;
  return (
    <View>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.rail}>
        <FeedChip label="Overview" chosen={deck.onOverview} onPress={deck.showOverview} />
        {deck.chapters.map((chapter) => (
          <FeedChip
            key={chapter.offset}
            label={`${chapter.label} · ${chapter.n}`}
            spoken={`${chapter.label}, ${chapter.n} records`}
            chosen={chapter === deck.chapter}
            onPress={() => deck.seek(chapter)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

/** One bar for each story of the page. */
export function DeckStrip({
  deck: { stories, onOverview, idx, page, total, reading },
}: {
  deck: ThreadDeck;
}) {
  // A single story needs no bars, and the overview isn't one of the stories.
  if (stories.length < 2 || onOverview) return null;
  // Pages count from 0. With a page size of 20, page 2 has 40 stories before it, and 5 loaded
  // stories of 45 read "Showing 41–45 of 45".
  const before = page * THREAD_STORY_PAGE_SIZE;
  return (
    <View style={styles.strip}>
      <View style={styles.bars}>
        {keyed(stories).map(([at]) => (
          <View key={at} style={[styles.bar, at === idx && styles.current]} />
        ))}
      </View>
      {total > stories.length && (
        <Text style={feedText.muted}>
          {dotted(`Showing ${before + 1}–${before + stories.length} of ${total}`, reading && 'loading…')}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rail: { gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  strip: { gap: 6, paddingHorizontal: 16 },
  bars: { flexDirection: 'row', gap: 4 },
  bar: { flex: 1, height: 3, borderRadius: 2, backgroundColor: feedColors.border },
  current: { backgroundColor: feedColors.accent },
});
