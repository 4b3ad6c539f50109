/*
 * Lists today's insights and opens the story player at the one pressed. A single deck from
 * useInsightDeck decides what is drawn: a spinner, a message with buttons, or the list. Rows keep
 * the order of the deck, because their position is what the player is given as its start. Items
 * the deck still holds after a failed read stay listed, while the heading reports the failure.
 */
import { StatusBar } from 'expo-status-bar';
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { textOf } from '@/app/backend/looseValues';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { IconButton } from '@/ui/buttons/IconButton';
import { Dot } from '@/ui/cards/Dot';
import { BUTTON_ROOM } from '@/ui/screen/floatingButton';
import { counted } from '@/ui/words';
import { FeedButton, Line } from '../feedKit';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { useInsightDeck } from '../useInsightDeck';
import { bandStyle } from './insightLabels';

/**
 * Written without a full stop because the heading shows it as it is; the message in the middle
 * adds one.
 */
const FAILED = "Couldn't load your insights right now";
const EMPTY = 'Nothing needs your attention right now';
/** The start button with its margins. */
const FOOT = 78;

/**
 * Failure is tested before the count, so an empty list after a failed read is not reported as
 * nothing to do. Three items give "3 insights for you".
 */
function standing({ loading, failed, items }: ReturnType<typeof useInsightDeck>) {
  if (loading) return 'Loading…';
  if (failed) return FAILED;
  return items.length ? `${counted(items.length, 'insight')} for you` : EMPTY;
}

/** Today's insights as a numbered list. */
export function InsightIndexScreen() {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const deck = useInsightDeck();
  // A new try after a failure counts as waiting too, so the spinner takes the place of the message
  // and its "Try again" button.
  const waiting = deck.loading || (deck.failed && deck.reading);
  // The index starts at 0 while the rows are numbered from 1: the row marked 2 passes 1.
  const play = (startIndex: number) => navigation.navigate('InsightStory', { startIndex });

  // The spinner and the message exclude each other, but the list depends only on there being
  // items, so it can stand beneath a spinner.
  return (
    <SafeAreaView style={styles.screen}>
      <StatusBar style="light" />
      <View style={[feedLayout.row, styles.edge]}>
        <View style={feedLayout.fill}>
          <Text accessibilityRole="header" style={feedText.headline}>
            Today's Insights
          </Text>
          <Text style={feedText.body}>{standing(deck)}</Text>
        </View>
        <IconButton look="veiled" icon="close" label="Close" onPress={leave} />
      </View>
      {waiting && <ActivityIndicator color={feedColors.accent} style={feedLayout.middle} />}
      {!waiting && !deck.items.length && (
        <View style={feedLayout.middle}>
          <Text style={[feedText.body, feedText.centred]}>{deck.failed ? `${FAILED}.` : EMPTY}</Text>
          {deck.failed && <FeedButton label="Try again" onPress={deck.retry} />}
          <FeedButton quiet label="Back" onPress={leave} />
        </View>
      )}
      {deck.items.length > 0 && (
        <>
          <ScrollView contentContainerStyle={styles.list}>
            {deck.items.map(({ id, severity, title, narrative }, index) => (
              <Pressable
                key={id}
                accessibilityRole="button"
                accessibilityLabel={`${index + 1}. ${title}`}
                onPress={() => play(index)}
                style={[feedLayout.panel, feedLayout.row, styles.row]}
              >
                <Dot color={bandStyle(severity).fg} size={10} />
                <View style={feedLayout.fill}>
                  <Line lines={0} style={feedText.strong}>
                    {textOf(title)}
                  </Line>
                  <Line lines={2} style={feedText.small}>
                    {textOf(narrative)}
                  </Line>
                </View>
                <Text style={feedText.muted}>{index + 1}</Text>
              </Pressable>
            ))}
          </ScrollView>
          <FeedButton label="Start Insights" style={styles.edge} onPress={() => play(0)} />
        </>
      )}
    </SafeAreaView>
  );
}

/**
 * FOOT is the button's minimum height of 46 plus the edge margin of 16 above and below: 46 + 32 =
 * 78. The button sits under the scroll view and already takes that room, so the list's bottom
 * padding is reduced by it. Change it along with either of the two.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#0B1512' },
  edge: { margin: 16 },
  list: { gap: 8, paddingHorizontal: 16, paddingBottom: BUTTON_ROOM - FOOT },
  row: { gap: 12 },
});
