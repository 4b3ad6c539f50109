import { supabase } from '@/app/backend/client';
import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { failedTo } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { Refusal } from '@/app/waiting/refusal';
import { formatCurrency, toCents } from '@/ui/amounts/money';
import { counted } from '@/ui/words';
import type { CodSettlementRecord } from '../records';
import { ask } from '../requests';

export interface Settlement {
  /** Sent again under it, nothing is settled twice. */
  id?: string;
  companyId: string;
  driverId: string;
  settledBy: string;
  collectionIds: string[];
  /** The total that the cashier has confirmed. */
  amount: number;
  referenceNumber: string;
  notes: string | null;
}

interface Answer {
  success: boolean;
  /** What an earlier try has settled, where that is something else. */
  recorded?: CodSettlementRecord;
}

/**
 * Settles the collections that the cashier saw, all or none. Throws a `Refusal` when they are no longer that, and
 * `AlreadyRecorded` when an earlier try under the same id has settled something else.
 */
export async function processCodSettlement({ id = newId(), ...settlement }: Settlement): Promise<void> {
  const { success, recorded } = await ask<Answer>(
    'processCodSettlement',
    supabase.rpc('settle_driver_cash', {
      p_id: id,
      p_company_id: settlement.companyId,
      p_driver_id: settlement.driverId,
      p_settled_by: settlement.settledBy,
      p_note_ids: [...new Set(settlement.collectionIds)],
      p_amount: toCents(settlement.amount),
      p_reference: settlement.referenceNumber,
      p_notes: settlement.notes,
    }),
  ).catch((error) => Promise.reject(failedTo('mark collections settled', error)));
  if (recorded) {
    const { collections_count, settled_amount, reference_number } = recorded;
    throw new AlreadyRecorded(
      `Your earlier try has settled ${counted(collections_count, 'collection')} for ${formatCurrency(settled_amount)} under ${reference_number}. What you have entered now was not settled.`,
    );
  }
  if (!success) {
    throw new Refusal(
      'These collections have changed, or somebody else has settled them. Nothing was settled.',
    );
  }
}
