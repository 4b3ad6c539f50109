import { StyleSheet } from 'react-native';

const FINGER = 44;

/** The `hitSlop` that makes a control of this size as large as a finger. */
export const slopFor = (size: number) => Math.max(0, (FINGER - size) / 2);

/** How every control answers a press, and shows that it takes none. */
export const touch = StyleSheet.create({ pressed: { opacity: 0.7 }, disabled: { opacity: 0.4 } });
