import Ionicons from '@expo/vector-icons/Ionicons';
import type { Dispatch, SetStateAction } from 'react';
import { Image, Pressable, StyleSheet, Text } from 'react-native';
import { choosePhoto, type PhotoOptions, takePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Card } from '@/ui/kit';
import { colors, radius } from '@/ui/theme';

/** Lists load the photo as it is stored. */
const PHOTO = { quality: 0.8, square: true, maxWidth: 1200 };

async function fromCamera(options: PhotoOptions) {
  const { permission, address } = await takePhoto(options);
  if (permission !== 'granted')
    showAlert('Permission Required', 'Camera permission is needed to take photos');
  return address;
}

interface PhotoCardProps {
  image: string | null;
  setPhoto: Dispatch<SetStateAction<string | null>>;
}

export function PhotoCard({ image, setPhoto }: PhotoCardProps) {
  /** The photo counts as soon as it is picked. Its smaller copy takes its place, unless there is another one by then. */
  function take(pick: (options: PhotoOptions) => Promise<string | null>) {
    let picked: string | undefined;
    const onPicked = (address: string) => {
      picked = address;
      setPhoto(address);
    };
    pick({ ...PHOTO, onPicked }).then(
      (address) => setPhoto((photo) => (photo === picked ? address : photo)),
      (error) => console.error('[AddProduct] Photo failed:', error),
    );
  }
  const ask = () =>
    showAlert('Add Image', 'Choose an option', [
      { text: 'Take Photo', onPress: () => take(fromCamera) },
      { text: 'Choose from Library', onPress: () => take(choosePhoto) },
      { text: 'Cancel', style: 'cancel' },
    ]);

  return (
    <Card>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={image ? 'Change photo' : 'Add Photo'}
        onPress={ask}
        style={styles.square}
      >
        {image ? (
          <Image
            source={{ uri: image }}
            resizeMethod="resize"
            resizeMode="cover"
            style={StyleSheet.absoluteFill}
          />
        ) : (
          <>
            <Ionicons name="camera" size={40} color={colors.text.muted} />
            <Text style={cardStyles.label}>Add Photo</Text>
          </>
        )}
      </Pressable>
    </Card>
  );
}

const styles = StyleSheet.create({
  square: {
    width: 120,
    height: 120,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.lg,
    overflow: 'hidden',
    backgroundColor: colors.neutral.card,
  },
});
