/*
 * The digest card of the summary story: a line for each figure, with its trend where there is one.
 * Pressing a line jumps to that story, and the button moves the deck one step on. The card holds
 * no state and relies on `stories` having the same order as the deck.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { Button } from '@/ui/kit';
import type { StoryDeck } from '@/ui/story/useStoryDeck';
import { counted } from '@/ui/words';
import { common } from '../cards';
import { FC, SUMMARY_GREEN } from '../form/palette';
import type { SummaryStory } from '../overview/summaryStories';
import { TrendArrow } from './Trend';

/** Every figure of the period on one card. */
export function DigestCard({ stories, deck }: { stories: SummaryStory[]; deck: StoryDeck }) {
  // The anchor story gets no line of its own, and the count in the text leaves out one story for
  // it, so the list is expected to hold exactly one anchor. It is skipped inside `map` rather than
  // filtered out beforehand, because `index` must remain the position in the full deck. With five
  // stories and the anchor first, the text counts 4 and the first line opens story 1, not 0. A
  // null `deltaPct` means no trend to show, while 0 still gets its arrow.
  return (
    <>
      <View style={styles.disc} />
      <Text accessibilityRole="header" style={styles.title}>
        {"Today's\nBusiness Digest"}
      </Text>
      <Text
        style={common.body}
      >{`${counted(stories.length - 1, 'key insight')} from your business performance this period.`}</Text>
      <View style={styles.lines}>
        {stories.map(
          ({ key, label, value, caption, deltaPct, icon, tint, soft, anchor }, index) =>
            !anchor && (
              <Pressable
                key={key}
                accessibilityRole="button"
                accessibilityLabel={`${label}: ${value}, ${caption}. Open it.`}
                onPress={() => deck.show(index)}
                style={[common.row, styles.line]}
              >
                <View style={[styles.icon, { backgroundColor: soft }]}>
                  <Ionicons name={icon} size={17} color={tint} />
                </View>
                <Text numberOfLines={1} style={[common.strong, styles.label]}>
                  {label}
                </Text>
                <FittedText style={[common.title, styles.value]}>{value}</FittedText>
                {deltaPct !== null && <TrendArrow pct={deltaPct} />}
                <Ionicons name="chevron-forward" size={16} color={FC.inkFaint} />
              </Pressable>
            ),
        )}
      </View>
      <Button
        size="lg"
        iconAfter="arrow-forward"
        color={SUMMARY_GREEN}
        title="Explore full summary"
        onPress={deck.goNext}
      />
      <View style={[common.tight, common.centred]}>
        <Ionicons name="add-circle-outline" size={15} color={FC.inkSoft} />
        <Text style={common.small}>Swipe to explore each metric</Text>
      </View>
    </>
  );
}

/**
 * The disc is a circle, as its radius is half of its 190 width, and it reaches 60 past the top and
 * right edges. It lets touches through, so it cannot swallow a press. In a line the label keeps
 * its width and the value shrinks.
 */
const styles = StyleSheet.create({
  disc: {
    position: 'absolute',
    top: -60,
    right: -60,
    width: 190,
    height: 190,
    borderRadius: 95,
    backgroundColor: 'rgba(22, 163, 74, 0.1)',
    pointerEvents: 'none',
  },
  title: { fontSize: 28, lineHeight: 33, fontWeight: '800', color: FC.ink },
  lines: { flexGrow: 1, gap: 7 },
  line: {
    gap: 6,
    padding: 9,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: FC.border,
    backgroundColor: FC.card,
  },
  label: { flexGrow: 1, flexShrink: 0 },
  value: { flexShrink: 1 },
  icon: { padding: 8, borderRadius: 10 },
});
