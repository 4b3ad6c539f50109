/*
 * Shows the photos of a proof as tiles and lets the user add or remove them, while the list itself
 * belongs to the caller. Adding splits by platform: a browser returns a photo directly, a phone
 * first needs permission and then opens the camera. Both ways end in take, which closes the camera
 * and passes a photo on if there is one.
 */
import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { Image, Platform, Pressable, StyleSheet, Text, View } from 'react-native';
import { askForCamera } from '@/platform/camera/cameraPermission';
import { PhotoCamera } from '@/platform/camera/PhotoCamera';
import { showAlert } from '@/ui/asking/alerts';
import { IconButton } from '@/ui/buttons/IconButton';
import { DetailCard } from '@/ui/cards/DetailCard';
import { theme } from '@/ui/theme';
import { layout, TONES, texts } from '../styles';
import { takeEvidencePhoto } from './takeEvidencePhoto';

interface PhotoProofProps {
  photos: string[];
  tag: string;
  addLabel: string;
  /**
   * Hands over a function and not a finished list, so a photo that arrives late is added to the
   * list as it is then, not as it was when the camera opened.
   */
  onChange: (update: (photos: string[]) => string[]) => void;
}

const WHEN_REFUSED = 'Camera permission is needed to take photos';

/**
 * The photos of a proof. On a phone they are taken with the app's own camera, over the form: while the phone's camera app is in front,
 * Android may end this one, and all that was entered would be gone. A browser has its file chooser.
 */
export function PhotoProof({ photos, tag, addLabel, onChange }: PhotoProofProps) {
  const [isCameraOpen, setCameraOpen] = useState(false);

  // Null means that no photo came of it: the camera closes and the list stays untouched.
  function take(photo: string | null) {
    setCameraOpen(false);
    if (photo) onChange((taken) => [...taken, photo]);
  }

  // An error while asking for permission is turned into "refused", so it ends in the same alert as
  // a refusal and not in an unhandled rejection. On the web the refusal text is passed along, as
  // takeEvidencePhoto does the asking there.
  async function add() {
    if (Platform.OS === 'web') take(await takeEvidencePhoto(WHEN_REFUSED));
    else if ((await askForCamera().catch(() => 'refused')) === 'granted') setCameraOpen(true);
    else showAlert('Permission Required', WHEN_REFUSED);
  }

  return (
    <DetailCard title="Photo Proof" action={<Text style={texts.small}>{tag}</Text>}>
      <View style={layout.wrap}>
        {photos.map((uri, index) => (
          <View key={uri}>
            <Image source={{ uri }} style={styles.tile} />
            <View style={styles.remove}>
              <IconButton
                small
                label={`Remove photo ${index + 1}`}
                icon="feather:x"
                {...TONES.bad}
                onPress={() => onChange((taken) => taken.filter((other) => other !== uri))}
              />
            </View>
          </View>
        ))}
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={addLabel}
          onPress={add}
          style={[styles.tile, styles.add]}
        >
          <Feather name="camera" size={22} color={theme.colors.brand.primary} />
          <Text style={[texts.small, texts.link]}>{addLabel}</Text>
        </Pressable>
      </View>
      {isCameraOpen && <PhotoCamera facing="back" flash="auto" quality={0.7} onDone={take} />}
    </DetailCard>
  );
}

/**
 * The add button shares the tile style, so it keeps the size of a photo in the wrapping row; the
 * remove button is lifted out of the layout to lie over the photo's corner.
 */
const styles = StyleSheet.create({
  tile: { width: 88, height: 88, borderRadius: 12, backgroundColor: theme.colors.neutral.card },
  remove: { position: 'absolute', top: 2, right: 2 },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: theme.colors.brand.primary,
  },
});
