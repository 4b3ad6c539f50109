import { StyleSheet, View } from 'react-native';

/** Stands for a filter's option that has a colour and no icon. */
export const OptionDot = ({ color }: { color: string }) => (
  <View style={[styles.dot, { backgroundColor: color }]} />
);

const styles = StyleSheet.create({ dot: { width: 10, height: 10, borderRadius: 5 } });
