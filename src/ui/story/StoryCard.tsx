import { type ReactNode, useEffect } from 'react';
import { Pressable, ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { BUTTON_ROOM } from '../screen/floatingButton';
import type { StoryDeck } from './useStoryDeck';

interface StoryCardProps {
  deck: StoryDeck;
  /** Lies behind the content and doesn't scroll: a picture or a gradient that fills the card. */
  background?: ReactNode;
  contentStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
}

const LONG_PRESS = 350;
const onlyHold = () => {};

/** The card that a finger holds and turns; buttons inside take their own taps. With a `key`, each one starts at its top. */
export function StoryCard({ deck: { card }, background, contentStyle, children }: StoryCardProps) {
  useEffect(
    () => () => {
      card.scrolledTo(0);
      card.release();
    },
    [card],
  );
  return (
    <View style={styles.card}>
      {background}
      <ScrollView
        contentContainerStyle={styles.fill}
        showsVerticalScrollIndicator={false}
        bounces={false}
        scrollEventThrottle={64}
        onScroll={({ nativeEvent }) => card.scrolledTo(nativeEvent.contentOffset.y)}
        onScrollBeginDrag={card.hold}
        onScrollEndDrag={card.release}
      >
        <Pressable
          accessible={false}
          delayLongPress={LONG_PRESS}
          onPressIn={card.hold}
          onPressOut={card.release}
          onLongPress={onlyHold}
          onPress={card.tap}
          style={[styles.fill, styles.content, contentStyle]}
        >
          {children}
        </Pressable>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, borderRadius: 24, overflow: 'hidden' },
  fill: { flexGrow: 1 },
  content: { padding: 20, paddingBottom: BUTTON_ROOM, gap: 14 },
});
