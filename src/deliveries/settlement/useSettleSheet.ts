import { useState } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { Refusal } from '@/app/waiting/refusal';
import { formatCurrency } from '@/ui/amounts/money';
import { centsBy } from '@/ui/amounts/sums';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { useSingleRun } from '@/ui/useSingleRun';
import { readDeliveriesAgain } from '../stops/readDeliveriesAgain';
import { processCodSettlement } from './settle';
import { fetchDriverUnsettledCollections } from './unsettledCash';

/** One driver's unsettled collections, which of them the cashier takes, and their settling. */
export function useSettleSheet(driverId: string, onSettled: () => void) {
  const { user, companyId = '' } = useAuth();
  const [leftOut, setLeftOut] = useState<string[]>([]);
  const [reference, setReference] = useState('');
  const [notes, setNotes] = useState('');
  const read = useRead({
    question: ['deliveries', 'unsettled', companyId, driverId],
    read: () => fetchDriverUnsettledCollections(companyId, driverId),
    fresh: true,
    logAs: 'Error loading collections:',
  });
  const chosen = read.data?.filter(({ id }) => !leftOut.includes(id)) ?? [];
  const total = centsBy(chosen, ({ cod_amount }) => cod_amount);

  const [settle, processing] = useSingleRun(
    async (settlement: Parameters<typeof processCodSettlement>[0]) => {
      try {
        await processCodSettlement(settlement);
        const message = `Successfully settled ${settlement.collectionIds.length} collections for ${formatCurrency(settlement.amount)}`;
        showAlert('Settlement Complete', message, [{ text: 'OK', onPress: onSettled }], {
          onDismiss: onSettled,
        });
      } catch (error) {
        console.error('Settlement error:', error);
        showAlert(
          'Error',
          error instanceof Refusal ? error.message : 'Failed to process settlement. Please try again.',
        );
        if (error instanceof Refusal) read.retry();
      }
      void readDeliveriesAgain();
    },
  );

  async function handleProcessSettlement() {
    if (!user) return;
    if (!chosen.length) return showAlert('No Selection', 'Please select at least one collection to settle');
    if (!reference.trim())
      return showAlert('Reference Required', 'Please enter a settlement reference number');
    const question = `Settle ${chosen.length} collections totaling ${formatCurrency(total)}?\n\nReference: ${reference}`;
    if (!(await confirm('Confirm Settlement', question, 'Confirm'))) return;
    await settle({
      companyId,
      driverId,
      settledBy: user.id,
      collectionIds: chosen.map(({ id }) => id),
      amount: total,
      referenceNumber: reference.trim(),
      notes: notes.trim() || null,
    });
  }

  return {
    read,
    leftOut,
    setLeftOut,
    chosen,
    total,
    reference,
    setReference,
    notes,
    setNotes,
    handleProcessSettlement,
    processing,
  };
}
