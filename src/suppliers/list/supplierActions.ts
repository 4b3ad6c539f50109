/*
 * Asks before a supplier is switched on or off or deleted, carries out the change and has the list
 * read again. The key of that list is kept here for the screen and the form to share.
 */
import { isPassing } from '@/app/backend/failures';
import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { deleteSupplier, updateSupplierStatus } from '@/inventory/suppliers/suppliers';
import { confirm } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import { tellFailure } from '@/ui/saving/tellFailure';

export const SUPPLIER_LIST = ['suppliers', 'list'];

/**
 * Receives a promise that is already running and reports its failure. A passing failure ends
 * there; after any other the list is still read again, so that it shows what is stored now.
 */
async function carryOut(change: Promise<unknown>, failure: string) {
  try {
    await change;
  } catch (error) {
    console.error(`${failure}:`, error);
    tellFailure(error, 'Error', failure);
    if (isPassing(error)) return;
  }
  await readAgain(SUPPLIER_LIST);
}

export async function handleToggleStatus(supplier: SupplierRecord) {
  const { id, name, status } = supplier;
  // Anything but active becomes active, a blacklisted supplier included.
  const next = status === 'active' ? 'inactive' : 'active';
  if (await confirm('Change Status', `Mark "${name}" as ${next}?`, 'Confirm'))
    await carryOut(
      replaceIfAgreed(supplier, (known) => updateSupplierStatus(id, next, known)),
      'Failed to update status',
    );
}

export async function handleDelete({ id, name }: SupplierRecord) {
  const question = `Are you sure you want to delete "${name}"? This action cannot be undone.`;
  if (await confirm('Delete Supplier', question, 'Delete', 'destructive'))
    await carryOut(deleteSupplier(id), 'Failed to delete supplier');
}
