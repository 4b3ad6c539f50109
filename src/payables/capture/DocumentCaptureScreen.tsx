/*
 * Shows one of four views, chosen from the camera permission and the picture held by `useUpload`:
 * loading, a request for access, a review of the picture, or the viewfinder. A picture taken in
 * the viewfinder goes to `take`, which leads to the review; from there `retake` leads back and
 * `handleUpload` sends it off. The screen itself keeps no state.
 */
import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useCameraPermission } from '@/platform/camera/useCameraPermission';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Button } from '@/ui/kit';
import { Loading, Notice } from '@/ui/notices/Notice';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { GradientHeader } from '@/ui/screen/GradientHeader';
import { barButtons } from '../barButtons';
import { useUpload } from './useUpload';
import { Viewfinder } from './Viewfinder';

/** Photographs a supplier's paper, shows it for a last look and hands it to the backend. */
export function DocumentCaptureScreen() {
  const leave = useLeaveScreen();
  const { permission, ask } = useCameraPermission();
  const { picture, take, retake, handleUpload, uploading } = useUpload();

  // The order of the cases matters. A permission that isn't known yet must be caught first, or the
  // request for access would flash up for users who have long granted it. The picture is looked at
  // only after access is granted. Going back from the review means `retake`, so it returns to the
  // camera, while the other views leave the screen. During an upload both buttons are disabled,
  // which prevents a second upload or a retake from the bar.
  return (
    <View style={styles.screen}>
      {!permission ? (
        <Loading />
      ) : permission !== 'granted' ? (
        <>
          <GradientHeader title="Capture Document" onBack={leave} />
          <Notice
            icon="camera-outline"
            title="Camera Access Required"
            message="Please enable camera access to capture documents."
            actionLabel="Grant Permission"
            onAction={() => void ask()}
          >
            <Button title="Go Back" variant="ghost" onPress={leave} />
          </Notice>
        </>
      ) : picture ? (
        <>
          <GradientHeader title="Review Document" onBack={retake} />
          <Image
            accessibilityLabel="The document"
            source={{ uri: picture }}
            resizeMode="contain"
            style={cardStyles.fill}
          />
          <BottomActionBar>
            <View style={cardStyles.row}>
              <Button
                title="Retake"
                variant="secondary"
                disabled={uploading}
                onPress={retake}
                style={barButtons.side}
              />
              <Button
                title={uploading ? 'Uploading...' : 'Upload'}
                icon={uploading && <ActivityIndicator size="small" color="#FFFFFF" />}
                disabled={uploading}
                onPress={handleUpload}
                style={barButtons.main}
              />
            </View>
          </BottomActionBar>
        </>
      ) : (
        <Viewfinder onPicture={take} onBack={leave} />
      )}
    </View>
  );
}

/**
 * Black fills the space that `contain` leaves around a picture whose proportions differ from the
 * screen's.
 */
const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: '#000000' } });
