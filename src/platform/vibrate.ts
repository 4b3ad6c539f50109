import { Vibration } from 'react-native';

/** For so many milliseconds, or by a pattern: wait, vibrate, pause, vibrate … */
export function vibrate(pattern: number | number[]) {
  Vibration.vibrate(pattern);
}
