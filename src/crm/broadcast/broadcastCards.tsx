/*
 * Supplies the parts that the broadcast screens are built from: notes, the template's preview, the
 * size of the audience and the progress of a run. They keep no state and start no reads, so a
 * retry is a function handed in by the caller. What AudienceCard shows follows from a single read,
 * and Sending takes the numbers that runBroadcast reports.
 */
import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { TextLink } from '@/ui/buttons/TextLink';
import type { FeatherName } from '@/ui/iconName';
import type { Read } from '@/ui/read/useRead';
import { Card, common } from '../cards';
import { Field } from '../form/fields';
import { FC } from '../form/palette';
import type { BroadcastProgress } from './runBroadcast';
import type { Audience, BroadcastRecipient } from './whatsapp';

/**
 * Limits the display, not the sending: of 239 people six are listed, followed by "+233 more".
 */
const LISTED = 6;

interface NoteProps {
  icon?: FeatherName;
  color?: string;
  text: string;
  onRetry?: () => void;
}

/** Tells of a failure, unless it is given another icon. */
export function Note({ icon = 'alert-circle', color = FC.red, text, onRetry }: NoteProps) {
  return (
    <View style={[common.card, common.row]}>
      <Feather name={icon} size={18} color={color} />
      <Text style={[common.body, common.fill]}>{text}</Text>
      {onRetry && <TextLink title="Retry" onPress={onRetry} />}
    </View>
  );
}

export function Preview({ body }: { body: string }) {
  return (
    <Field label="Preview" hint="Placeholders such as {{1}} are filled by the template's own defaults.">
      <Text style={styles.bubble}>{body}</Text>
    </Field>
  );
}

export function AudienceCard({ audience, read }: { audience: Audience; read: Read<BroadcastRecipient[]> }) {
  // Checked before the data, so a read that has failed shows the failure even if it still holds an
  // earlier result.
  if (read.error)
    return <Note text="Could not load the audience. Pull back and try again." onRetry={read.retry} />;
  // Means that nothing has been read yet. An empty audience is an array, so it passes this line
  // and shows 0.
  if (!read.data)
    return (
      <Card>
        <ActivityIndicator color={FC.green} />
      </Card>
    );
  const { length } = read.data;
  return (
    <Card>
      <Text style={common.body}>
        <Text style={styles.count}>{length}</Text>
        {` reachable ${audience}`}
      </Text>
      <Text style={common.small}>
        Counted from the 500 most recent records; only those with a usable phone number are included, so this
        is the number that will actually be messaged.
      </Text>
      <View>
        {read.data.slice(0, LISTED).map(({ id, name, phone }) => (
          <Text key={id} style={common.body}>{`${name} · ${phone}`}</Text>
        ))}
        {length > LISTED && <Text style={common.strong}>{`+${length - LISTED} more`}</Text>}
      </View>
    </Card>
  );
}

/**
 * The number done leaves out the message under way, so a run of four begins with "Sending 0 of 4".
 * Every finished message that was not sent counts as failed here, including refused and timed-out
 * ones.
 */
export function Sending({ done, total, failed }: BroadcastProgress) {
  return (
    <View style={[common.row, common.centred, styles.sending]}>
      <ActivityIndicator color={FC.green} />
      <Text style={common.strong}>{`Sending ${done} of ${total}${failed ? ` · ${failed} failed` : ''}`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bubble: {
    padding: 14,
    borderRadius: 14,
    borderTopLeftRadius: 4,
    fontSize: 14,
    lineHeight: 20,
    color: FC.ink,
    backgroundColor: FC.greenSoft,
  },
  count: { fontSize: 28, lineHeight: 34, fontWeight: '800', color: FC.ink },
  sending: { minHeight: 48 },
});
