import Feather from '@expo/vector-icons/Feather';
import { Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { DetailCard } from '@/ui/cards/DetailCard';
import { theme } from '@/ui/theme';
import { layout, TONES, texts } from '../styles';
import { takeEvidencePhoto } from './takeEvidencePhoto';

interface PhotoProofProps {
  photos: string[];
  tag: string;
  addLabel: string;
  onChange: (update: (photos: string[]) => string[]) => void;
}

export function PhotoProof({ photos, tag, addLabel, onChange }: PhotoProofProps) {
  async function add() {
    const photo = await takeEvidencePhoto('Camera permission is needed to take photos');
    if (photo) onChange((taken) => [...taken, photo]);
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
    </DetailCard>
  );
}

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
