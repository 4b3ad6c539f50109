import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Nothing should move on by itself: the user has asked for less motion, or listens to a screen reader. */
export function useStillness(): boolean {
  const [reduceMotion, setReduceMotion] = useState(false);
  const [screenReader, setScreenReader] = useState(false);
  useEffect(() => {
    AccessibilityInfo.isReduceMotionEnabled().then(setReduceMotion, () => {});
    AccessibilityInfo.isScreenReaderEnabled().then(setScreenReader, () => {});
    const listeners = [
      AccessibilityInfo.addEventListener('reduceMotionChanged', setReduceMotion),
      AccessibilityInfo.addEventListener('screenReaderChanged', setScreenReader),
    ];
    return () => {
      for (const listener of listeners) listener.remove();
    };
  }, []);
  return reduceMotion || screenReader;
}
