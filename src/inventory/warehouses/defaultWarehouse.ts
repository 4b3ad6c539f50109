import { supabase } from '@/app/backend/client';
import { isDuplicate } from '@/app/backend/failures';
import { pauseBeforeTry } from '@/app/backend/pause';

const TRIES = 5;

/**
 * Takes the default flag from the other warehouses and runs the write that gives it to this one; when that fails, the former
 * default gets it back. The backend refuses a second default, so that of two phones at once one has to try again.
 */
export async function writeAsDefault<Row>(
  companyId: string,
  id: string,
  write: () => Promise<Row>,
): Promise<Row> {
  const warehouses = () => supabase.from('warehouses');
  const defaults = { company_id: companyId, is_default: true };
  const { data: former } = await warehouses()
    .select('id')
    .match(defaults)
    .neq('id', id)
    .limit(1)
    .maybeSingle()
    .throwOnError();
  for (let tries = 1; ; tries++) {
    try {
      await warehouses().update({ is_default: false }).match(defaults).neq('id', id).throwOnError();
      return await write();
    } catch (error) {
      if (isDuplicate(error) && tries < TRIES) {
        await pauseBeforeTry(tries);
        continue;
      }
      const restored =
        former && (await warehouses().update(defaults).match({ id: former.id, company_id: companyId }));
      // A duplicate says that there is a default again.
      if (restored?.error && !isDuplicate(restored.error)) {
        console.error('Failed to restore the default warehouse:', restored.error);
      }
      throw error;
    }
  }
}
