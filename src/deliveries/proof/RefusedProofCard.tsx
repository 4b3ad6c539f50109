import { StyleSheet, Text, View } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { formatCurrency } from '@/ui/amounts/money';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { dotted } from '@/ui/words';
import { layout, texts } from '../styles';
import { discardRefusedProof, retryRefusedProof } from './podQueue';
import { cashOf, type RefusedProof } from './podStore';
import { sendWaitingProofs } from './sendWaitingProofs';

/** A proof that the office did not accept. Its driver decides what becomes of it. */
export function RefusedProofCard({ proof, customer }: { proof: RefusedProof; customer?: string }) {
  const cash = cashOf(proof) ? formatCurrency(cashOf(proof)) : '';
  const told = (work: Promise<void>) => work.catch((error) => showAlert('Error', messageOf(error)));
  // Without a network the proof waits in the queue again, and `sendWaitingProofs` goes on trying.
  const [retry, retrying] = useSingleRun(() => told(retryRefusedProof(proof.id).then(sendWaitingProofs)));

  async function discard() {
    const loss = `The proof for ${proof.deliveryNumber} will be deleted from this phone.${cash && ` Tell the office of the ${cash} collected.`}`;
    if (await confirm('Discard this proof?', loss, 'Discard')) await told(discardRefusedProof(proof.id));
  }

  return (
    <Card style={styles.card}>
      <Text style={[texts.strong, texts.bad]}>{`Proof not accepted: ${proof.deliveryNumber}`}</Text>
      <Text style={texts.strong}>
        {dotted(customer ?? proof.receiverName, proof.partialDelivery && 'Part delivery', cash)}
      </Text>
      <Text style={texts.body}>{proof.reason}</Text>
      {/* "Discard" stands first: behind a button that shrinks or goes, it would slide under a finger that taps twice. */}
      <View style={layout.wrap}>
        <Button title="Discard" size="sm" variant="secondary" disabled={retrying} onPress={discard} />
        <Button title="Try again" size="sm" loading={retrying} onPress={retry} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 4, padding: 12, backgroundColor: theme.colors.semantic.dangerSoft },
});
