import { supabase } from '@/app/backend/client';
import { commit, pressKey } from '@/app/backend/commit/commit';
import { insert, mayFail, update, type Write } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf, trying } from '@/app/backend/requests';
import { toCents } from '@/ui/amounts/money';
import { centsBy } from '@/ui/amounts/sums';
import type { DeliveryNoteRecord } from '../records';
import { inGroups } from '../requests';

export interface Settlement {
  companyId: string;
  driverId: string;
  settledBy: string;
  collectionIds: string[];
  /** The total that the cashier has confirmed. */
  amount: number;
  referenceNumber: string;
  notes: string | null;
}

/** Settles the collections that the cashier saw, all or none, and adds their sum to the history. */
export async function processCodSettlement(settlement: Settlement): Promise<void> {
  await trying('mark collections settled', async () =>
    commit(await pressKey(`settle the cash of ${settlement.driverId}`, settlement), () =>
      settlementWrites(settlement),
    ),
  );
}

async function settlementWrites(settlement: Settlement): Promise<Write[]> {
  const { companyId: company_id, driverId: driver_id, collectionIds, amount } = settlement;
  const groups = await Promise.all(
    inGroups(collectionIds).map((ids) =>
      dataOf<DeliveryNoteRecord[]>(
        supabase
          .from('delivery_notes')
          .select('id, cod_collected_amount, cod_settled')
          .match({ company_id, driver_id, cod_collected: true })
          .not('cod_settled', 'is', true)
          .in('id', ids),
      ),
    ),
  );
  const held = groups.flat();
  const total = centsBy(held, ({ cod_collected_amount }) => Number(cod_collected_amount ?? 0));
  if (!held.length || held.length !== collectionIds.length || total !== toCents(amount)) {
    throw new Error('These collections have changed or are already settled. Nothing was settled now.');
  }
  const settled = {
    cod_settled: true,
    cod_settled_at: nowIso(),
    cod_settled_by: settlement.settledBy,
    cod_settlement_reference: settlement.referenceNumber,
  };
  return [
    // The notes are the record of the settlement. The history stands beside them, and a backend may lack it.
    mayFail([
      insert('cod_settlements', {
        company_id,
        driver_id,
        settled_amount: total,
        collections_count: held.length,
        reference_number: settlement.referenceNumber,
        settled_by: settlement.settledBy,
        notes: settlement.notes,
      }),
    ]),
    // In one order, so that two cashiers don't wait for each other's notes.
    ...held
      .sort((one, other) => one.id.localeCompare(other.id))
      .map(({ id, ...was }) => update('delivery_notes', { id, company_id }, { set: settled, was })),
  ];
}
