import { call, mayFail, type Write } from '@/app/backend/commit/writes';

export type BusinessEvent = [
  companyId: string,
  event: string,
  entityType: string,
  entityId: string,
  payload?: Record<string, unknown>,
];

/**
 * Reports a business event, such as a submitted receipt: the company's rules create tasks for it, and tasks that waited for it
 * are closed. Put these writes after the record's own, in the same commit. The record is stored even when they fail.
 */
export function taskTriggers(
  ...[companyId, event, entityType, entityId, payload = {}]: BusinessEvent
): Write[] {
  const record = { p_company_id: companyId, p_entity_type: entityType, p_entity_id: entityId };
  return [
    mayFail([
      call('evaluate_task_triggers', { ...record, p_trigger_event: event, p_event_payload: payload }),
    ]),
    mayFail([call('resolve_task_triggers', { ...record, p_resolution_event: event })]),
  ];
}
