/*
 * Shows a guide's title, description and length before a run exists, with the button that starts
 * it; once the start is denied, the list of steps takes the button's place.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { SopRow } from '@/app/assistant/assistantRecords';
import { Button } from '@/ui/kit';
import type { Runner } from '../procedures/useSOPRunnerMobile';
import { RunBanner } from './Banner';
import { look } from './runnerStyles';

/** The procedure before it is begun. A role that may not run it can still read its steps. */
export function StartCard({ sop, runner }: { sop: SopRow; runner: Runner }) {
  const { error, denied, notApplicable, starting, start } = runner;
  // Checked at run time: anything but a list counts as no steps, and the card reads "0 steps"
  // instead of failing.
  const steps = Array.isArray(sop.steps) ? sop.steps : [];
  // Five steps and 20 minutes read "5 steps · ~20 min"; without minutes the second half is left
  // out. A guide that is not applicable gets neither button nor list, even if denied.
  return (
    <View style={look.card}>
      <Text style={[look.title, styles.title]}>{sop.title}</Text>
      {sop.description ? <Text style={look.text}>{sop.description}</Text> : null}
      <Text
        style={look.text}
      >{`${steps.length} steps${sop.expected_minutes ? ` · ~${sop.expected_minutes} min` : ''}`}</Text>
      {error && <RunBanner tone="warning" text={error} />}
      {!notApplicable && denied && (
        <>
          <Text style={look.title}>Guide me</Text>
          {steps.map(({ key, title }, index) => (
            <Text key={key} style={look.text}>{`${index + 1}. ${title}`}</Text>
          ))}
        </>
      )}
      {!notApplicable && !denied && (
        <Button
          title={starting ? 'Starting…' : 'Start guided execution'}
          disabled={starting}
          onPress={() => void start()}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ title: { fontSize: 18 } });
