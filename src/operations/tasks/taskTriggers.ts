import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';

/**
 * Reports a business event: the company's rules raise their tasks, and the tasks that waited for it close. Answers how many
 * were raised; reporting an event again raises none. Start it without waiting, and catch its failure: the receipt or bill
 * stands either way.
 */
export async function evaluateTaskTriggers(
  companyId: string,
  event: string,
  entityType: string,
  entityId: string,
  payload: Record<string, unknown> = {},
): Promise<number> {
  const record = { p_company_id: companyId, p_entity_type: entityType, p_entity_id: entityId };
  const [{ data, error }] = await Promise.all([
    supabase.rpc('evaluate_task_triggers', { ...record, p_trigger_event: event, p_event_payload: payload }),
    supabase
      .rpc('resolve_task_triggers', { ...record, p_resolution_event: event })
      .then(undefined, (failure) => console.warn('Task resolution non-fatal error:', failure)),
  ]);
  if (error) throw failedTo('evaluate triggers', error);
  return Array.isArray(data) ? data.length : 0;
}
