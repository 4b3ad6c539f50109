/*
 * Shows a deck of records full screen: title and place at the top, then the chapter chips, the
 * strip of bars, one slide, and the buttons to step through. The deck hook holds the position and
 * the data, and the controls act by calling its methods. This screen itself remembers only which
 * record's comments are open. The sheet sits outside the slide, so it stays open with its record
 * when the slide behind it changes.
 */
import { StatusBar } from 'expo-status-bar';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { IconButton } from '@/ui/buttons/IconButton';
import { FeedCardBoundary } from '../FeedCardBoundary';
import { Line } from '../feedKit';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { ThreadCommentsSheet } from '../social/ThreadCommentsSheet';
import { ChapterRail, DeckStrip } from './DeckBars';
import { OverviewSlide } from './OverviewSlide';
import { StorySlide } from './StorySlide';
import { storyTitle } from './storyTexts';
import type { JourneyStory } from './threadRecords';
import { type ThreadDeck, useThreadDeck } from './useThreadDeck';

/** The records behind a post, one slide each. What the user may see is the service's decision. */
export function ThreadStoryScreen() {
  // The hook is called even without route parameters, with an empty object in their place, since
  // hooks can't be skipped on some renders.
  const deck = useThreadDeck(useRouteParams('ThreadStory') ?? {});
  const leave = useLeaveScreen();
  // Remembers the record and not its place, since a reload can put another record there.
  const [discussed, discuss] = useState<JourneyStory | null>(null);
  // `position` counts from 1: at 1 the back button is disabled, and at `count` the forward button
  // is. With a single slide there is nowhere to step, so the buttons are left out, and with none
  // the counter is empty as well.
  const { position, count } = deck;
  return (
    <SafeAreaView style={feedLayout.screen}>
      <StatusBar style="light" />
      <View style={[feedLayout.row, styles.bar]}>
        <IconButton look="veiled" icon="close" label="Close" onPress={leave} />
        <View style={feedLayout.fill}>
          <Line lines={2} style={[feedText.strong, feedText.centred]}>
            {deck.title}
          </Line>
          <Line style={[feedText.muted, feedText.centred]}>{deck.subtitle}</Line>
        </View>
        <Text style={[feedText.small, styles.counter]}>{count > 0 ? `${position}/${count}` : ''}</Text>
      </View>
      <ChapterRail deck={deck} />
      <DeckStrip deck={deck} />
      <View style={feedLayout.fill}>
        <Body deck={deck} onOpenComments={discuss} />
      </View>
      {count > 1 && (
        <View style={[feedLayout.row, styles.bar, styles.steps]}>
          <IconButton
            look="veiled"
            icon="chevron-back"
            label="Previous record"
            disabled={position <= 1}
            onPress={() => deck.step(-1)}
          />
          <IconButton
            look="veiled"
            icon="chevron-forward"
            label="Next record"
            disabled={position >= count}
            onPress={() => deck.step(1)}
          />
        </View>
      )}
      {discussed && (
        <ThreadCommentsSheet
          visible
          subjectType={discussed.subject_type}
          subjectId={discussed.subject_id}
          subjectLabel={storyTitle(discussed)}
          onClose={() => discuss(null)}
        />
      )}
    </SafeAreaView>
  );
}

/**
 * Picks the one thing to show, and the order of the checks matters. A failure comes first and
 * hides whatever has been loaded. The check for an empty deck must come last, after the one for
 * waiting, or "No records" would flash up while the stories are still being read.
 */
function Body({ deck, onOpenComments }: { deck: ThreadDeck; onOpenComments: (story: JourneyStory) => void }) {
  const { overview, story } = deck;
  if (deck.failed)
    return (
      <Notice
        text={deck.refused ? 'You do not have access to this journey.' : 'This journey could not be opened.'}
      />
    );
  // Stands before the check for waiting, so that the overview can be read while stories are still
  // loading.
  if (overview && deck.onOverview)
    return (
      <OverviewSlide
        overview={overview}
        chapters={deck.chapters}
        total={deck.total}
        onOpenChapter={deck.seek}
      />
    );
  if (deck.waiting) return <ActivityIndicator color={feedColors.accent} style={feedLayout.middle} />;
  if (!story) return <Notice text="No records in this journey yet." />;
  // The key ties the boundary to the record. Moving to another one mounts a new boundary and
  // slide, so neither a caught error nor the scroll position carries over.
  return (
    <FeedCardBoundary key={`${story.subject_type}:${story.subject_id}`} cardId={story.subject_id}>
      <StorySlide story={story} onOpenComments={() => onOpenComments(story)} />
    </FeedCardBoundary>
  );
}

const Notice = ({ text }: { text: string }) => (
  <View style={feedLayout.middle}>
    <Text style={[feedText.body, feedText.centred]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  bar: { paddingHorizontal: 16, paddingVertical: 12 },
  counter: { minWidth: 36, textAlign: 'right' },
  steps: { justifyContent: 'center', gap: 40 },
});
