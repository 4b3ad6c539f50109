import { View } from 'react-native';

/** A spot of colour beside the words that say what it means. */
export const Dot = ({ color, size = 8 }: { color: string; size?: number }) => (
  <View style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }} />
);
