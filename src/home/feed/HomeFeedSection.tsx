/*
 * Turns the insight deck into a column of posts, with the widget post first. `partitionFeed`
 * decides which kind each item becomes, and that kind selects the card. Every post has its own
 * boundary, so one that throws while drawing leaves its neighbours standing.
 */
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import { FeedCardBoundary } from '../FeedCardBoundary';
import { threadStoryRoute } from '../threads/journeys';
import { useInsightDeck } from '../useInsightDeck';
import { FeedWidgetPost } from '../widgets/FeedWidgetPost';
import { FeedPostCard } from './FeedPostCard';
import { MultiJourneyCard } from './MultiJourneyCard';
import { partitionFeed } from './partitionFeed';

export function HomeFeedSection() {
  const { items } = useInsightDeck();
  // Partitioned again only when the deck's array changes, not on each render.
  const posts = useMemo(() => partitionFeed(items), [items]);
  return (
    <View style={styles.column}>
      <FeedCardBoundary cardId="widgets">
        <FeedWidgetPost />
      </FeedCardBoundary>
      {posts.map((post) => (
        <FeedCardBoundary key={post.item.id} cardId={post.item.id}>
          {post.kind === 'journey' ? (
            <JourneyPost item={post.item} startIndex={items.indexOf(post.item)} />
          ) : (
            <FeedPostCard item={post.item} journey={post.journey} />
          )}
        </FeedCardBoundary>
      ))}
    </View>
  );
}

/** `startIndex` is the item's place in the whole deck, through which the player pages. */
const JourneyPost = memo(({ item, startIndex }: { item: InsightDeckItem; startIndex: number }) => {
  const navigation = useAppNavigation();
  // An item with a thread route opens that story directly; otherwise the player opens at the
  // item's place in the deck. That place is found by object identity, so `partitionFeed` must hand
  // on the deck's own items: a copy would give -1.
  const open = () => {
    const route = threadStoryRoute(item);
    if (route) navigation.navigate('ThreadStory', route.params);
    else navigation.navigate('InsightStory', { startIndex });
  };
  return <MultiJourneyCard item={item} onPress={open} />;
});

const styles = StyleSheet.create({ column: { alignItems: 'center', gap: 14 } });
