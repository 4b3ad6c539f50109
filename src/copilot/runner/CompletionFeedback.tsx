/*
 * Asks once a run is over whether the guidance helped, and sends the answer with an optional
 * comment. A "yes" goes out on the tap, while the other answers first open a comment field with
 * its own Send button. Success replaces the whole card with thanks, and a failure leaves the
 * choice and the text in place for another try.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { submitSOPFeedback } from '@/app/assistant/assistant';
import { NoAnswer } from '@/app/backend/commit/errors';
import { failedTo, isNoNetwork } from '@/app/backend/failures';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { useSingleRun } from '@/ui/useSingleRun';
import { RunBanner } from './Banner';
import { look } from './runnerStyles';

/**
 * The keys are what is sent, the values are the button titles.
 */
const OPTIONS = { yes: 'Yes', somewhat: 'Somewhat', no: 'No' };

export function CompletionFeedback({ executionId }: { executionId: string }) {
  const [chosen, setChosen] = useState<string | null>(null);
  const [comment, setComment] = useState('');
  const [failure, setFailure] = useState<string | null>(null);
  const [isSent, setSent] = useState(false);

  const [send, sending] = useSingleRun(async (useful: string, words?: string) => {
    setFailure(null);
    try {
      // A comment of blanks only is trimmed to an empty string and sent as undefined.
      await submitSOPFeedback({ executionId, useful, comment: words?.trim() || undefined });
      setSent(true);
    } catch (error) {
      setFailure((isNoNetwork(error) ? new NoAnswer(error) : failedTo('send your feedback', error)).message);
    }
  });

  function choose(useful: string) {
    setChosen(useful);
    // No comment is passed here, so text typed under an earlier "no" is not sent with a "yes".
    // After a failure, tapping Yes again is the way to retry, as no Send button is shown for it.
    if (useful === 'yes') void send(useful);
  }

  if (isSent)
    return (
      <View style={look.card}>
        <Text style={look.text}>Thanks — this improves the guide for everyone.</Text>
      </View>
    );
  return (
    <View style={look.card}>
      <Text style={look.title}>Was this guidance useful?</Text>
      <View style={[look.row, look.wraps]}>
        {Object.entries(OPTIONS).map(([useful, title]) => (
          <Button
            key={useful}
            size="sm"
            variant={useful === chosen ? 'primary' : 'secondary'}
            title={title}
            disabled={sending}
            onPress={() => choose(useful)}
          />
        ))}
      </View>
      {chosen && chosen !== 'yes' && (
        <>
          <TextField
            multiline
            value={comment}
            placeholder="What was confusing? (optional)"
            onChangeText={setComment}
          />
          <Button
            title={sending ? 'Sending…' : 'Send'}
            disabled={sending}
            onPress={() => void send(chosen, comment)}
          />
        </>
      )}
      {failure && <RunBanner tone="warning" text={failure} />}
    </View>
  );
}
