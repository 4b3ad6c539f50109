import { StyleSheet, View } from 'react-native';
import { PhotoCamera } from '@/platform/camera/PhotoCamera';

/** The camera for the selfie of a punch. Calls `onDone` with the picture's address, or with null when it was closed. */
export const SelfieCamera = ({ onDone }: { onDone: (address: string | null) => void }) => (
  <PhotoCamera facing="front" quality={0.5} hint="Position your face in the circle" onDone={onDone}>
    <View style={styles.circle} />
  </PhotoCamera>
);

const styles = StyleSheet.create({
  circle: {
    width: 260,
    height: 260,
    borderRadius: 130,
    borderWidth: 3,
    borderColor: 'rgba(255,255,255,0.8)',
  },
});
