import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { Animated, Easing, Platform, StyleSheet, Text, View } from 'react-native';
import { VorkaMark, VorkaWordmark } from '@/ui/VorkaMark';
import { useAppSelector } from '../store';

const SHORTEST = 1_700;
const LONGEST = 8_000;
const TRACK = 200;
const RUNNER = 72;
const useNativeDriver = Platform.OS !== 'web';

/** Covers the app with the brand while it starts underneath. It leaves once, and never comes back. */
export function AnimatedSplash() {
  const syncing = useAppSelector((state) => state.auth.isLoading);
  const shownLongEnough = useElapsed(SHORTEST);
  const shownTooLong = useElapsed(LONGEST);
  const [leaving, setLeaving] = useState(false);
  const [gone, setGone] = useState(false);
  const [exit] = useState(() => new Animated.Value(0));

  if (!leaving && ((shownLongEnough && !syncing) || shownTooLong)) setLeaving(true);
  useEffect(() => {
    if (!leaving) return;
    Animated.timing(exit, { toValue: 1, duration: 320, useNativeDriver }).start(() => setGone(true));
  }, [leaving, exit]);

  if (gone) return null;
  return (
    <Animated.View
      style={[
        styles.cover,
        {
          pointerEvents: leaving ? 'none' : 'auto',
          opacity: exit.interpolate({ inputRange: [0, 1], outputRange: [1, 0] }),
          transform: [{ scale: exit.interpolate({ inputRange: [0, 1], outputRange: [1, 1.04] }) }],
        },
      ]}
    >
      <LinearGradient colors={['rgba(20,184,166,0)', 'rgba(20,184,166,0.16)']} style={styles.glow} />
      <Brand />
      <View style={styles.foot}>
        <Text style={styles.maker}>
          Powered by <Text style={styles.makerName}>Palmeth</Text> Technologies
        </Text>
        <Progress />
      </View>
    </Animated.View>
  );
}

function useElapsed(ms: number): boolean {
  const [elapsed, setElapsed] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setElapsed(true), ms);
    return () => clearTimeout(timer);
  }, [ms]);
  return elapsed;
}

/** The mark springs in; the name and the promise rise into place after it. */
function Brand() {
  const [[mark, words, promise]] = useState(
    () => [new Animated.Value(0), new Animated.Value(0), new Animated.Value(0)] as const,
  );
  useEffect(() => {
    const rise = (value: Animated.Value) =>
      Animated.timing(value, {
        toValue: 1,
        duration: 420,
        easing: Easing.out(Easing.cubic),
        useNativeDriver,
      });
    const entrance = Animated.stagger(220, [
      Animated.spring(mark, { toValue: 1, tension: 60, friction: 8, useNativeDriver }),
      rise(words),
      rise(promise),
    ]);
    entrance.start();
    return () => entrance.stop();
  }, [mark, words, promise]);

  return (
    <View style={styles.brand}>
      <Animated.View
        style={{
          opacity: mark,
          transform: [{ scale: mark.interpolate({ inputRange: [0, 1], outputRange: [0.82, 1] }) }],
        }}
      >
        <VorkaMark height={124} />
      </Animated.View>
      <Animated.View style={[styles.words, risingFrom(14, words)]}>
        <VorkaWordmark width={206} tone="light" />
        <Text style={styles.subline}>{'BUSINESS NETWORK\nOPERATING SYSTEM'}</Text>
      </Animated.View>
      <Animated.View style={risingFrom(10, promise)}>
        <Text style={styles.promise}>{'One Platform.\nEvery Business.\nLimitless Potential.'}</Text>
      </Animated.View>
    </View>
  );
}

const risingFrom = (distance: number, value: Animated.Value) => ({
  opacity: value,
  transform: [{ translateY: value.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] }) }],
});

function Progress() {
  const [runner] = useState(() => new Animated.Value(-RUNNER));
  useEffect(() => {
    const loop = Animated.loop(
      Animated.timing(runner, {
        toValue: TRACK,
        duration: 1_150,
        easing: Easing.inOut(Easing.ease),
        useNativeDriver,
      }),
    );
    loop.start();
    return () => loop.stop();
  }, [runner]);
  return (
    <View style={styles.track}>
      <Animated.View style={{ width: RUNNER, transform: [{ translateX: runner }] }}>
        <LinearGradient
          colors={['#16A34A', '#22C55E']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={styles.runner}
        />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  cover: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    zIndex: 1000,
    elevation: 1000,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#030D1E',
  },
  glow: { position: 'absolute', left: 0, right: 0, bottom: 0, height: '45%' },
  brand: { alignItems: 'center', marginBottom: 96 },
  words: { alignItems: 'center', marginTop: 28 },
  subline: {
    marginTop: 14,
    color: 'rgba(255,255,255,0.62)',
    fontSize: 10.5,
    fontWeight: '600',
    lineHeight: 17,
    letterSpacing: 3.4,
    textAlign: 'center',
  },
  promise: {
    marginTop: 30,
    color: 'rgba(255,255,255,0.86)',
    fontSize: 16,
    lineHeight: 25,
    textAlign: 'center',
  },
  foot: { position: 'absolute', bottom: 64, alignItems: 'center', gap: 16 },
  maker: { color: 'rgba(255,255,255,0.6)', fontSize: 13 },
  makerName: { color: '#22C55E', fontWeight: '700' },
  track: {
    width: TRACK,
    height: 4,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  runner: { height: 4, borderRadius: 2 },
});
