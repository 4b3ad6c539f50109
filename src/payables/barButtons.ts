import { StyleSheet } from 'react-native';

/** The two buttons of a bar. The main one has the longer words. */
export const barButtons = StyleSheet.create({
  side: { flex: 2, paddingHorizontal: 8 },
  main: { flex: 3, paddingHorizontal: 8 },
});
