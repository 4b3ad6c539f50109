/*
 * Takes the user from the question before a broadcast to the alert with its result. askToSend
 * leads to sendBroadcast, which leaves the sending to runBroadcast and puts the outcome into
 * words. For another try sendBroadcast is called again with the numbers that failed and the totals
 * so far, so nothing has to be remembered between the runs.
 */
import { confirm, showAlert } from '@/ui/asking/alerts';
import { counted } from '@/ui/words';
import { runBroadcast } from './runBroadcast';
import { type Broadcast, peopleOf } from './whatsapp';

/** Sends once the user has agreed, since a broadcast can't be recalled. */
export async function askToSend(broadcast: Broadcast, onDone: () => void): Promise<void> {
  const { template, audience, recipients } = broadcast;
  const whom = `${peopleOf(audience, recipients.length)} on WhatsApp`;
  const question = `“${template.name}” will be sent to ${whom}.\n\nThis cannot be undone.`;
  // Not awaited, so the caller is free again once the run has begun.
  if (await confirm('Send this broadcast?', question, `Send to ${recipients.length}`, 'destructive'))
    void sendBroadcast(broadcast, onDone);
}

/** Runs a broadcast and shows the result. After a second try the result includes the first one's. */
export async function sendBroadcast(
  broadcast: Broadcast,
  onDone: () => void,
  before = { sent: 0, timedOut: 0 },
): Promise<void> {
  const outcome = await runBroadcast(broadcast);
  // Stays silent after a sign-out, since the alert could appear in front of the next user.
  if (outcome === 'stopped') return;
  if (outcome === 'busy') return showAlert('A broadcast is being sent', 'Wait until it has finished.');

  const failed = [...outcome.failed, ...outcome.refused];
  const sent = before.sent + outcome.sent.length;
  const timedOut = before.timedOut + outcome.timedOut.length;
  const done = { text: 'Done', onPress: onDone };
  if (failed.length + timedOut === 0)
    return showAlert('Broadcast sent', `${counted(sent, 'message')} sent.`, [done]);

  const advice = failed.length
    ? ' Failed recipients were not retried — check the WhatsApp connection and try again for those.'
    : '';
  const doubt = timedOut
    ? `\n\n${timedOut} timed out and may still be delivered, so they are not sent again.`
    : '';
  const retry = {
    text: `Try again for ${failed.length}`,
    // The copy keeps the broadcast's id, and with it the message ids. Failures are not carried
    // over, as the new run counts them afresh.
    onPress: () => void sendBroadcast({ ...broadcast, recipients: failed }, onDone, { sent, timedOut }),
  };
  showAlert(
    'Broadcast finished with failures',
    `${sent} sent, ${failed.length + timedOut} failed.${advice}${doubt}`,
    failed.length ? [done, retry] : [done],
  );
}
