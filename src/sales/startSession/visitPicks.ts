import { supabase } from '@/app/backend/client';
import { shownName } from '@/workforce/workers/workers';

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
  const { data, error } = await supabase
    .from('wos_workers')
    .select('id, user_id, first_name, last_name, display_name')
    .eq('company_id', companyId)
    .eq('is_active', true)
    .eq('status', 'active')
    .not('user_id', 'is', null)
    .order('first_name', { ascending: true });
  if (error) throw error;
  return data.map((worker) => ({
    worker_id: worker.id,
    user_id: worker.user_id,
    name: shownName(worker) || 'Unnamed',
  }));
}
