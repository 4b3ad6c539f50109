/*
 * Gives the current step its help text, text field, camera button and the buttons that finish it.
 * It keeps no state: entries go up through onInput and come back as input, and the runner's
 * advance records the step with them.
 */
import { Image, StyleSheet, Text, View } from 'react-native';
import type { SopStep } from '@/app/assistant/assistantRecords';
import { messageOf } from '@/app/backend/failures';
import { takePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { needsText } from '../procedures/stepRules';
import type { Runner } from '../procedures/useSOPRunnerMobile';
import { look } from './runnerStyles';

/** What has been typed and photographed for a step. */
export interface StepInput {
  text?: string;
  photo?: string;
}

interface StepControlsProps extends Pick<Runner, 'advance' | 'advancing' | 'isSettled'> {
  step: SopStep;
  input?: StepInput;
  /**
   * Passes only the part that changed, so the receiver has to merge it; replacing the whole would
   * lose the photo at the next typed letter.
   */
  onInput: (input: StepInput) => void;
}

export function StepControls({
  step,
  input: { text, photo } = {},
  onInput,
  advance,
  advancing,
  isSettled,
}: StepControlsProps) {
  // Holds back both finishing buttons while a step is being saved and until the runner has
  // settled. Without it the second tap of two could finish the next step, whose button appears in
  // the same place.
  const disabled = advancing || !isSettled;
  async function photograph() {
    try {
      const { permission, address } = await takePhoto({ quality: 0.6 });
      // Permission without an address changes nothing, so an earlier photo stays.
      if (permission !== 'granted')
        showAlert('Camera not allowed', 'Allow the camera in the settings to take this photo.');
      else if (address) onInput({ photo: address });
    } catch (error) {
      showAlert('Could not take the photo', messageOf(error));
    }
  }

  // Where text is needed, blanks alone do not count: "  " trims to nothing and "Mark done" stays
  // disabled. Skipping passes neither text nor photo, even if something was entered.
  return (
    <>
      {step.help ? <Text style={look.text}>{step.help}</Text> : null}
      {needsText(step) && (
        <TextField
          value={text ?? ''}
          placeholder={step.evidence === 'note' ? 'Add a note…' : 'Enter the value…'}
          onChangeText={(typed) => onInput({ text: typed })}
        />
      )}
      {(step.kind === 'photo' || step.evidence === 'photo') && (
        <View style={look.row}>
          <Button
            variant="secondary"
            title={photo ? 'Retake photo' : 'Take photo'}
            icon="camera-outline"
            onPress={() => void photograph()}
          />
          {photo && (
            <Image accessibilityLabel="The photo taken" source={{ uri: photo }} style={styles.preview} />
          )}
        </View>
      )}
      <View style={look.row}>
        <Button
          title={advancing ? 'Saving…' : 'Mark done'}
          disabled={disabled || (needsText(step) && !text?.trim())}
          onPress={() => void advance(step.key, 'done', text, photo)}
        />
        {!step.required && (
          <Button
            variant="secondary"
            title="Skip"
            disabled={disabled}
            onPress={() => void advance(step.key, 'skipped')}
          />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({ preview: { width: 44, height: 44, borderRadius: 8 } });
