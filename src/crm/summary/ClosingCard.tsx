/*
 * The last card of the summary story: it lists the figures once more and leads back to the CRM. It
 * keeps no state; the deck it is given does the moving, either to the story that was pressed or
 * out of the summary.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/ui/kit';
import type { StoryDeck } from '@/ui/story/useStoryDeck';
import { counted } from '@/ui/words';
import { common, LegendRow } from '../cards';
import { FC, SUMMARY_GREEN } from '../form/palette';
import type { SummaryStory } from '../overview/summaryStories';

export function ClosingCard({
  stories,
  deck,
  periodLabel,
}: {
  /**
   * Must be in the deck's order, because a press hands the position in this list to `deck.show`.
   * Sorting or filtering it here would open the wrong story.
   */
  stories: SummaryStory[];
  deck: StoryDeck;
  periodLabel: string;
}) {
  // The list scrolls by itself between the heading and the button, so both stay in view with many
  // figures. The first colour of a story's ring marks its line.
  return (
    <View style={styles.card}>
      <View style={[common.centred, styles.head]}>
        <Ionicons name="checkmark-circle" size={60} color={SUMMARY_GREEN} />
        <Text
          accessibilityRole="header"
          style={styles.title}
        >{`That's your ${periodLabel.toLowerCase()}`}</Text>
        <Text
          style={common.body}
        >{`${counted(stories.length, 'figure')}, each from the event that owns it`}</Text>
      </View>
      <ScrollView>
        {stories.map(({ key, label, value, ring }, index) => (
          <Pressable
            key={key}
            accessibilityRole="button"
            accessibilityLabel={`${label}: ${value}`}
            onPress={() => deck.show(index)}
            style={styles.line}
          >
            <LegendRow color={ring[0]} label={label} value={value} />
          </Pressable>
        ))}
      </ScrollView>
      <Button size="lg" title="Back to CRM" color={SUMMARY_GREEN} onPress={deck.close} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, gap: 14, padding: 20, borderRadius: 24, backgroundColor: FC.card },
  head: { gap: 6, paddingTop: 12 },
  title: { fontSize: 24, fontWeight: '800', textAlign: 'center', color: FC.ink },
  line: { paddingVertical: 11, borderBottomWidth: 1, borderColor: FC.page },
});
