/*
 * Defines what the customer picker passes around and reads the staff members who can be given a
 * session.
 */
import { readAll } from '@/app/backend/readAll';
import type { WorkerRecord } from '@/workforce/records';
import { shownName, workingStaff } from '@/workforce/workers/workers';

/** A customer as the customer picker lists them. */
export interface PickedCustomer {
  id: string;
  name: string;
  phone?: string | null;
  email?: string | null;
  city?: string | null;
}

/** A salesperson for whom a session can be started. */
export interface Salesperson {
  worker_id: string;
  user_id: string;
  name: string;
}

export async function readSalespeople(companyId: string): Promise<Salesperson[]> {
  // Workers without a user account are filtered out in the query, which is what makes the non-null
  // user_id in the type true.
  const workers = await readAll<WorkerRecord & { user_id: string }>(() =>
    workingStaff(companyId, 'id, user_id, first_name, last_name, display_name')
      .not('user_id', 'is', null)
      .order('first_name'),
  );
  // A worker without a name to show still gets a readable entry.
  return workers.map((worker) => ({
    worker_id: worker.id,
    user_id: worker.user_id,
    name: shownName(worker) || 'Unnamed',
  }));
}
