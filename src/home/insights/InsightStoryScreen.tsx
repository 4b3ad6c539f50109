/*
 * Shows the insight deck in a story player and picks one of four bodies for it: a spinner, a
 * message with a way home, the closing card or the current insight. All state comes from
 * useInsightStory. A card reports a claim to check through verify, which sets the claim id that
 * opens the audit sheet beside the player; closing the sheet sets it back to null.
 */
import { ActivityIndicator, Text, View } from 'react-native';
import { ClaimAuditSheet } from '@/copilot/claims/ClaimAuditSheet';
import { StoryPlayer } from '@/ui/story/StoryPlayer';
import { FeedCardBoundary } from '../FeedCardBoundary';
import { FeedButton } from '../feedKit';
import { feedColors, feedLayout, feedSolid, feedText } from '../feedTheme';
import { ClosingCard } from './ClosingCard';
import { InsightCard } from './InsightCard';
import { bandStyle } from './insightLabels';
import { useInsightStory } from './useInsightStory';

/** Today's insights, full screen and one at a time. */
export function InsightStoryScreen() {
  // A card already in hand hides the message even when insights.failed is set, because that text
  // needs a missing card.
  const { insights, deck, card, verifying, verify, handleAction } = useInsightStory();
  // The first ring colour is the light one, and it also works before a card has arrived.
  const [accent] = bandStyle(card?.severity).ring;
  return (
    <>
      <StoryPlayer
        deck={deck}
        caption="BUSINESS INSIGHTS"
        colors={[feedSolid.card, feedColors.background]}
        accent={accent}
      >
        {insights.loading && <ActivityIndicator color={feedColors.accent} style={feedLayout.middle} />}
        {!insights.loading && !card && (
          <View style={feedLayout.middle}>
            <Text style={[feedText.body, feedText.centred]}>
              {insights.failed
                ? "Couldn't load your insights right now."
                : 'Nothing needs your attention right now'}
            </Text>
            <FeedButton label="Back to Home" onPress={deck.close} />
          </View>
        )}
        {card && deck.finished && <ClosingCard insights={insights.items} onClose={deck.close} />}
        {card && !deck.finished && (
          <FeedCardBoundary key={card.id} cardId={card.id}>
            <InsightCard deck={deck} card={card} accent={accent} onAction={handleAction} onVerify={verify} />
          </FeedCardBoundary>
        )}
      </StoryPlayer>
      {verifying !== null && <ClaimAuditSheet claimId={verifying} onClose={() => verify(null)} />}
    </>
  );
}
