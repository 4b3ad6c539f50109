/*
 * Renders the wizard step that gathers photos, papers and a remark, together with the footer that
 * submits the receipt. The three captured kinds always have a section, whether or not a
 * requirement asks for them, and required kinds the app cannot capture get a section with a hint
 * instead of an input. What is entered goes straight to the wizard's `evidence` and `setNote`, and
 * the resulting `blocking` messages come back as props, so the step holds no state of its own.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import type { EvidenceRequirement } from '@/operations/capabilities/capabilityPresentation';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { DEEP_AMBER } from '@/ui/cards/inks';
import { Panel } from '@/ui/cards/Panel';
import { TextField } from '@/ui/fields/TextField';
import { Button, Card } from '@/ui/kit';
import { CAPTURED_KINDS } from '../requirements';
import { Papers } from './Papers';
import { Photos } from './Photos';
import { NextButton, NO_EVIDENCE, type StepProps } from './stepPieces';

export function EvidenceStep({ wizard: { requirements, evidence, blocking, note, setNote } }: StepProps) {
  // Takes the label and the required flag from the matching requirement. Without one the given
  // label is used and the section is optional, so `asked('photo', 'Photo of Goods')` still yields
  // a section when nothing was configured.
  const asked = (kind: string, label: string) =>
    requirements.find((requirement) => requirement.kind === kind) ?? { kind, label, required: false };
  return (
    <>
      {!requirements.length && (
        <Panel>
          <Text style={cardStyles.detail}>
            {`${NO_EVIDENCE} You can still capture optional evidence below — it is stored with the receipt.`}
          </Text>
        </Panel>
      )}
      {evidence.unsent && (
        <Panel caption="NOT SENT YET" color={DEEP_AMBER}>
          <Text style={cardStyles.text}>{`This receipt may lack ${evidence.unsent.name}.`}</Text>
          <Button title="Send Again" onPress={evidence.unsent.sendAgain} />
        </Panel>
      )}
      <Asked {...asked('photo', 'Photo of Goods')}>
        <Photos evidence={evidence} />
      </Asked>
      <Asked {...asked('document', 'GRN Document')}>
        <Papers evidence={evidence} />
      </Asked>
      <Asked {...asked('note', 'Remark / Note')}>
        <TextField
          multiline
          accessibilityLabel="Remark"
          placeholder="Received condition, remarks…"
          value={note}
          onChangeText={setNote}
        />
      </Asked>
      {requirements
        .filter(({ kind }) => !CAPTURED_KINDS.includes(kind))
        .map((other) => (
          <Asked key={other.kind + other.label} {...other}>
            <Text style={cardStyles.detail}>
              {`This app build cannot capture evidence of kind '${other.kind}'. Capture it on the web.`}
            </Text>
          </Asked>
        ))}
      {blocking.length > 0 && (
        <Card style={[cardStyles.stack, { backgroundColor: '#FEF3C7' }]}>
          {blocking.map((message) => (
            <IconFact key={message} icon="alert-circle" color={DEEP_AMBER}>
              {message}
            </IconFact>
          ))}
        </Card>
      )}
    </>
  );
}

/**
 * The shared frame of the sections: heading, required or optional mark, then the input as
 * `children`. As a `const` it is initialised after `EvidenceStep` is defined, which works because
 * it is only looked up during rendering.
 */
const Asked = ({ label, required, children }: EvidenceRequirement & { children: ReactNode }) => (
  <Panel>
    <View style={cardStyles.row}>
      <Text accessibilityRole="header" style={[cardStyles.title, cardStyles.fill]}>
        {label}
      </Text>
      <Text style={[cardStyles.caption, required && { color: DEEP_AMBER }]}>
        {required ? 'Required' : 'Optional'}
      </Text>
    </View>
    {children}
  </Panel>
);

/**
 * Missing evidence reaches the button only as its hint, the first of the `blocking` messages, or
 * undefined when there are none. What disables it is a link or an upload still under way, so that
 * the receipt is not submitted from here while a file is on its way.
 */
export const EvidenceFooter = ({ wizard: { blocking, evidence, submitting, submit } }: StepProps) => (
  <NextButton
    title="SUBMIT GRN"
    icon="send"
    hint={blocking[0]}
    disabled={evidence.linkBusy || !!evidence.uploadingKind}
    busy={submitting}
    onPress={submit}
  />
);
