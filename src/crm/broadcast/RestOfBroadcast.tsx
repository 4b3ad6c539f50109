/*
 * Offers two ways out of a broadcast that was cut off: send it to the remaining people, or drop
 * them. It keeps no state of its own. Both ways change the stored list, which BroadcastScreen
 * watches through useUnfinished, so the form comes back by itself.
 */
import { Text } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { confirm } from '@/ui/asking/alerts';
import { TextLink } from '@/ui/buttons/TextLink';
import { formatDateTime } from '@/ui/time/dates';
import { useSingleRun } from '@/ui/useSingleRun';
import { Card, common } from '../cards';
import { FormShell } from '../form/FormShell';
import { SubmitButton } from '../form/SubmitButton';
import { Preview } from './broadcastCards';
import { askToSend } from './sendBroadcast';
import { storeRemaining } from './unfinished';
import { type Broadcast, peopleOf } from './whatsapp';

/**
 * Stands in place of the form while a broadcast of the user is unfinished. Sending the template to everybody anew would reach some people
 * twice, so the rest is sent or given up first.
 */
export function RestOfBroadcast({ rest }: { rest: Broadcast }) {
  const leave = useLeaveScreen();
  const { template, audience, recipients } = rest;
  const people = peopleOf(audience, recipients.length);

  // The broadcast goes on under its old id. The message ids derived from it are therefore those of
  // the first run, by which the function knows a message it has already delivered.
  const [send] = useSingleRun(() => askToSend(rest, leave));

  // Removes just the stored rest; messages that were sent before are not affected. Declining the
  // question leaves everything as it was.
  async function giveUp() {
    const question = `${people} will not get “${template.name}”.`;
    if (await confirm('Give up the rest?', question, 'Give up', 'destructive'))
      await storeRemaining(rest, []);
  }

  return (
    <FormShell
      title="Send Broadcast"
      subtitle="The last one has not reached everybody"
      footer={<SubmitButton label={`Send to the other ${recipients.length}`} onPress={send} />}
    >
      <Card>
        <Text style={common.title}>{`Not yet sent to ${people}`}</Text>
        <Text style={common.body}>
          {`“${template.name}” was begun on ${formatDateTime(rest.at)}. Nobody who has it gets it again.`}
        </Text>
        <TextLink title="Don't send the rest" onPress={giveUp} />
      </Card>
      {template.raw.body ? <Preview body={template.raw.body} /> : null}
    </FormShell>
  );
}
