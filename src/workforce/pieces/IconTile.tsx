/*
 * Draws an icon centred on a small rounded square in the colours given.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, View } from 'react-native';
import type { Look } from '@/ui/cards/LookBadge';

/**
 * Takes a look without its label, so any wording has to come from the caller.
 */
export const IconTile = ({ icon, color, background }: Omit<Look, 'label'>) => (
  <View style={[styles.tile, { backgroundColor: background }]}>
    <Feather name={icon} size={18} color={color} />
  </View>
);

const styles = StyleSheet.create({
  tile: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
});
