/*
 * Holds the state of settling one driver's cash and runs the settlement from the press to the
 * closing message. The collections read, less those left out, give the chosen ones and their
 * total, and both go to `processCodSettlement`, which checks them again against the database. An
 * error that is not a passing one also makes the list load anew, so that the cashier chooses from
 * current data.
 */
import { useState } from 'react';
import { isPassing } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { readDeliveriesAgain } from '../notes/readDeliveriesAgain';
import { processCodSettlement } from './settle';
import { fetchDriverUnsettledCollections } from './unsettledCash';

/** One driver's unsettled collections, which of them the cashier takes, and their settling. */
export function useSettleSheet(driverId: string, onSettled: () => void) {
  const { user, companyId = '' } = useAuth();
  // Keeps the ids that were taken out, not those chosen, so every collection starts out chosen,
  // including one that first appears after a reload.
  const [leftOut, setLeftOut] = useState<string[]>([]);
  const [reference, setReference] = useState('');
  const [notes, setNotes] = useState('');
  const read = useRead({
    question: ['deliveries', 'unsettled', companyId, driverId],
    read: () => fetchDriverUnsettledCollections(companyId, driverId),
    fresh: true,
    logAs: 'Error loading collections:',
  });
  // With collections a, b and c loaded and b left out, a and c are chosen. An id left out that is
  // no longer in the list has no effect.
  const chosen = read.data?.filter(({ id }) => !leftOut.includes(id)) ?? [];
  const total = roundedSumBy(chosen, ({ cod_amount }) => cod_amount);

  // One run uses the same `chosen` and `total` throughout, so what is sent is what the question
  // named, even if the list changes while the question is open.
  const [handleProcessSettlement, processing] = useSingleRun(async () => {
    if (!user) return;
    if (!chosen.length) return showAlert('No Selection', 'Please select at least one collection to settle');
    if (!reference.trim())
      return showAlert('Reference Required', 'Please enter a settlement reference number');
    const sum = formatCurrency(total);
    const question = `Settle ${chosen.length} collections totaling ${sum}?\n\nReference: ${reference}`;
    if (!(await confirm('Confirm Settlement', question, 'Confirm'))) return;
    // Reference and remarks are trimmed here, and remarks of spaces alone are sent as null.
    const settlement = {
      companyId,
      driverId,
      settledBy: user.id,
      collectionIds: chosen.map(({ id }) => id),
      amount: total,
      referenceNumber: reference.trim(),
      notes: notes.trim() || null,
    };
    try {
      await processCodSettlement(settlement);
    } catch (error) {
      console.error('Settlement error:', error);
      // The collections may no longer be what the sheet shows.
      if (!isPassing(error)) read.retry();
      // Returning here skips the success message, so `onSettled` is not called and the entries
      // stay for another try.
      return tellFailure(error, 'Error');
    }
    // Not awaited, so the message does not wait for the other delivery lists to load.
    void readDeliveriesAgain();
    const message = `Successfully settled ${chosen.length} collections for ${sum}`;
    showAlert('Settlement Complete', message, [{ text: 'OK', onPress: onSettled }], { onDismiss: onSettled });
  });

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
