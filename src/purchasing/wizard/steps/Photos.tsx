/*
 * Draws the photos of a receipt as a wrapping grid of equal tiles, ending in a tile that adds
 * another. It keeps no state: the list, the picture addresses, the upload progress and the actions
 * all come from `evidence`. Documents that aren't photos are filtered out. A photo with an address
 * under its id in `pictures` is drawn as an image, and one without becomes a button that shows its
 * file name and opens it.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { SLATE, TEAL } from '@/ui/cards/inks';
import { theme } from '@/ui/theme';
import { isPhoto } from '../requirements';
import type { Evidence } from '../useEvidence';

export function Photos({ evidence }: { evidence: Evidence }) {
  // `uploadingKind` is null when nothing is being sent. An upload of either kind disables the add
  // tile, but the spinner shows only for a photo.
  const { documents, pictures, uploadingKind } = evidence;
  return (
    <View style={styles.grid}>
      {documents.filter(isPhoto).map((photo) =>
        pictures[photo.id] ? (
          <Image
            key={photo.id}
            accessibilityLabel="Photo of the goods"
            source={{ uri: pictures[photo.id] }}
            resizeMethod="resize"
            style={styles.tile}
          />
        ) : (
          <Pressable
            key={photo.id}
            accessibilityRole="button"
            style={styles.tile}
            onPress={() => evidence.handleViewDocument(photo)}
          >
            <Ionicons name="image-outline" size={24} color={SLATE} />
            <Text numberOfLines={1} style={[cardStyles.detail, styles.name]}>
              {photo.file_name}
            </Text>
          </Pressable>
        ),
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Add photo"
        disabled={!!uploadingKind}
        style={[styles.tile, styles.add]}
        onPress={evidence.handleAddPhoto}
      >
        {uploadingKind === 'photo' ? (
          <ActivityIndicator color={TEAL} />
        ) : (
          <Ionicons name="add" size={28} color={TEAL} />
        )}
      </Pressable>
    </View>
  );
}

/**
 * The name is narrower than its tile: 74 − 66 leaves 4 points on either side of a long one.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: {
    width: 74,
    height: 74,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.neutral.card,
  },
  name: { maxWidth: 66 },
  add: { borderWidth: 1, borderStyle: 'dashed', borderColor: TEAL },
});
