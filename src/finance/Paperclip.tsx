/*
 * Draws a small paperclip badge in the caller's colours, which a screen reader announces as one
 * element by its label.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, View } from 'react-native';

export const Paperclip = ({ color, background }: { color: string; background: string }) => (
  <View
    accessible
    accessibilityLabel="Has attachments"
    style={[styles.clip, { backgroundColor: background }]}
  >
    <Feather name="paperclip" size={12} color={color} />
  </View>
);

const styles = StyleSheet.create({
  clip: { padding: 5, borderRadius: 8 },
});
