/*
 * Draws a round button that switches between two modes, with a pulsing disc behind it while work
 * waits. The parent owns the mode and hears of a press through onToggle; the only state here is
 * the opacity of the glow.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { Animated, Platform, Pressable, StyleSheet, View } from 'react-native';
import { QUIBO_GREEN_BOTTOM } from '@/ui/theme';

/**
 * The mode now on show. The button's icon and label name the other one, to which a press leads.
 */
export type Mode = 'work' | 'tools';

/** Switches between the queue and the tools, and glows while work waits. */
export function ModeBump({
  mode,
  hasWork,
  onToggle,
}: {
  mode: Mode;
  hasWork: boolean;
  onToggle: () => void;
}) {
  // The glow comes before the button, so the button is painted over it and only the rim shows.
  return (
    <View>
      {hasWork && <Glow />}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={mode === 'work' ? 'Switch to My Tools' : 'Switch to My Work'}
        accessibilityHint={hasWork ? 'Work is waiting in your queue' : undefined}
        hitSlop={4}
        onPress={onToggle}
        style={styles.button}
      >
        <Ionicons
          name={mode === 'work' ? 'grid-outline' : 'briefcase-outline'}
          size={20}
          color={QUIBO_GREEN_BOTTOM}
        />
      </Pressable>
    </View>
  );
}

function Glow() {
  // The initialiser function creates the animated value once, and it survives redraws.
  const [opacity] = useState(() => new Animated.Value(0.25));
  // The tab lives all day: it pulses only while somebody can see it.
  useFocusEffect(
    useCallback(() => {
      // An endless animation that counted as an interaction would hold up work queued to run after
      // interactions. The native driver does not exist on the web.
      const fade = (toValue: number) =>
        Animated.timing(opacity, {
          toValue,
          duration: 900,
          isInteraction: false,
          useNativeDriver: Platform.OS !== 'web',
        });
      // One round goes from 0.25 to 0.7 and back in 1.8 seconds, ending where the next begins, so
      // the loop does not jump.
      const pulse = Animated.loop(Animated.sequence([fade(0.7), fade(0.25)]));
      pulse.start();
      return () => pulse.stop();
    }, [opacity]),
  );
  return <Animated.View style={[styles.glow, { opacity }]} />;
}

const styles = StyleSheet.create({
  button: {
    width: 42,
    height: 42,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  glow: {
    position: 'absolute',
    top: -6,
    left: -6,
    width: 54,
    height: 54,
    borderRadius: 27,
    backgroundColor: '#FDE047',
  },
});
