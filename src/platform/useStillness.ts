import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Whether animations and stories should wait for the user: less motion is set on the phone, or a screen reader is on. */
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
