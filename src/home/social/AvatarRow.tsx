/*
 * Lays out one avatar per name from left to right, pulling each one after the first back by
 * `overlap` so that it covers the edge of its neighbour.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/cards/Avatar';
import { keyed } from '../feedTexts';
import { feedColors } from '../feedTheme';

export function AvatarRow({ names, size, overlap }: { names: string[]; size: number; overlap: number }) {
  return (
    <View style={styles.row}>
      {keyed(names).map(([at, name]) => (
        <View key={at} style={at > 0 && { marginLeft: -overlap }}>
          <Avatar name={name} size={size} borderColor={feedColors.background} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
});
