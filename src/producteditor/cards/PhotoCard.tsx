import Ionicons from '@expo/vector-icons/Ionicons';
import { Image, Pressable, StyleSheet, Text } from 'react-native';
import { choosePhoto, takePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Card } from '@/ui/kit';
import { colors, radius } from '@/ui/theme';

/** Lists load the photo as it is stored. */
const PHOTO = { quality: 0.8, square: true, maxWidth: 1200 };

async function fromCamera() {
  const { permission, address } = await takePhoto(PHOTO);
  if (permission !== 'granted')
    showAlert('Permission Required', 'Camera permission is needed to take photos');
  return address;
}

interface PhotoCardProps {
  image: string | null;
  onChange: (address: string) => void;
}

export function PhotoCard({ image, onChange }: PhotoCardProps) {
  const take = (photo: Promise<string | null>) =>
    void photo.then(
      (address) => address && onChange(address),
      (error) => console.error('[AddProduct] Photo failed:', error),
    );
  const ask = () =>
    showAlert('Add Image', 'Choose an option', [
      { text: 'Take Photo', onPress: () => take(fromCamera()) },
      { text: 'Choose from Library', onPress: () => take(choosePhoto(PHOTO)) },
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
          <Image source={{ uri: image }} resizeMode="cover" style={StyleSheet.absoluteFill} />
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
