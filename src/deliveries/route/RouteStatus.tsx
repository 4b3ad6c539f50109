import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { formatCurrency } from '@/ui/amounts/money';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { LookBadge } from '@/ui/cards/LookBadge';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import { onGround } from '@/ui/ink';
import { Button, Card } from '@/ui/kit';
import { OutOfDate } from '@/ui/read/ReadView';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { dotted } from '@/ui/words';
import { pendingSyncText } from '../handover/DaySummaryCard';
import { layout, TONES } from '../parts/layout';
import { texts } from '../parts/texts';
import { discardRefusedProof, retryRefusedProof } from '../proof/podQueue';
import { cashOf, type RefusedProof } from '../proof/podStore';
import type { useDriverRoute } from './useDriverRoute';

/** How far the day has come, and what has not reached the office. */
export function RouteStatus({
  route: { read, stops, pendingSyncCount, refused },
}: {
  route: ReturnType<typeof useDriverRoute>;
}) {
  const delivered = stops.filter(({ status }) => status === 'delivered').length;
  const percent = Math.round((delivered / (stops.length || 1)) * 100);
  return (
    <View style={styles.status}>
      <ProgressBar label="Stops delivered" percent={percent} color={onGround.accent} track={onGround.veil} />
      {pendingSyncCount > 0 && (
        <View style={layout.centred}>
          <LookBadge look={{ ...TONES.due, icon: 'cloud-off', label: pendingSyncText(pendingSyncCount) }} />
        </View>
      )}
      <OutOfDate read={read} flush />
      {refused.length > 0 && (
        <ScrollView style={styles.refused} contentContainerStyle={layout.stack}>
          {refused.map((proof) => (
            <Refused
              key={proof.id}
              proof={proof}
              customer={stops.find(({ id }) => id === proof.deliveryId)?.customer_name}
            />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

function Refused({ proof, customer }: { proof: RefusedProof; customer?: string }) {
  const cash = cashOf(proof) ? formatCurrency(cashOf(proof)) : '';
  const told = (work: Promise<void>) => work.catch((error) => showAlert('Error', messageOf(error)));
  const [retry, retrying] = useSingleRun(() => told(retryRefusedProof(proof.id)));

  async function discard() {
    const loss = `The proof for ${proof.deliveryNumber} will be deleted from this phone.${cash && ` Tell the office of the ${cash} collected.`}`;
    if (await confirm('Discard this proof?', loss, 'Discard')) await told(discardRefusedProof(proof.id));
  }

  return (
    <Card style={styles.card}>
      <Text
        style={[texts.strong, texts.bad]}
      >{`${proof.completedAs ? 'Cash not recorded' : 'Proof not accepted'}: ${proof.deliveryNumber}`}</Text>
      <Text style={texts.strong}>{dotted(customer ?? proof.receiverName, cash)}</Text>
      <Text style={texts.body}>{proof.reason}</Text>
      <View style={layout.row}>
        <Button title="Try again" size="sm" loading={retrying} onPress={retry} />
        <Button title="Discard" size="sm" variant="secondary" onPress={discard} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  status: { gap: 8, paddingHorizontal: 16, paddingBottom: 10 },
  refused: { flexGrow: 0, maxHeight: 170 },
  card: { gap: 4, padding: 12, backgroundColor: theme.colors.semantic.dangerSoft },
});
