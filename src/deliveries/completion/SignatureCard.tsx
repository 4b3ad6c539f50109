/*
 * Lets the customer sign, and swaps the pad for a still picture once the signature is saved. The
 * caller owns the signature, which reaches it after each stroke; the card itself remembers only
 * whether to show the picture. Saving therefore uploads and stores nothing: it just switches the
 * view. Clearing has to reset the pad, the caller's value and that switch together.
 */
import { useRef, useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Button } from '@/ui/kit';
import { layout, TONES, texts } from '../styles';
import { SignaturePad, type SignaturePadHandle } from './SignaturePad';

interface SignatureCardProps {
  signature: string | null;
  /** Called after every stroke, not only when the signature is saved. */
  onChange: (signature: string | null) => void;
  /**
   * True when a stroke starts, and false when it ends or the system cancels it.
   */
  onSigning: (isSigning: boolean) => void;
}

export function SignatureCard({ signature, onChange, onSigning }: SignatureCardProps) {
  // Null while the saved picture is shown, because the pad is unmounted then. That is why the
  // calls on it are optional.
  const pad = useRef<SignaturePadHandle>(null);
  // Starts false even if a signature is passed in, so a freshly mounted card shows an empty pad
  // while the caller still holds the earlier picture.
  const [isSaved, setSaved] = useState(false);

  // Serves both Clear buttons. With the pad on screen its page is blanked; with the picture on
  // screen there is no pad to reach, and `setSaved(false)` mounts a new, blank one.
  function clear() {
    pad.current?.clear();
    // The page sends no message when it is cleared, so without this the caller would keep the old
    // signature.
    onChange(null);
    setSaved(false);
  }

  return (
    <DetailCard title="Customer Signature" action={<Text style={texts.small}>(Optional)</Text>}>
      {isSaved && signature ? (
        <>
          <Image
            accessibilityLabel="Signature"
            source={{ uri: signature }}
            resizeMode="contain"
            style={styles.picture}
          />
          <Button title="Clear & Re-sign" variant="secondary" onPress={clear} />
        </>
      ) : (
        <>
          <SignaturePad
            ref={pad}
            autoCapture
            onCapture={onChange}
            onEmpty={() => showAlert('No Signature', 'Please draw a signature first')}
            onStrokeStart={() => onSigning(true)}
            onStrokeEnd={() => onSigning(false)}
          />
          <View style={layout.between}>
            <Button title="Clear" variant="secondary" onPress={clear} />
            <Button
              title="Save Signature"
              style={layout.fill}
              onPress={() => (signature ? setSaved(true) : pad.current?.save())}
            />
          </View>
        </>
      )}
    </DetailCard>
  );
}

const styles = StyleSheet.create({
  picture: { height: 180, borderRadius: 12, backgroundColor: TONES.plain.background },
});
