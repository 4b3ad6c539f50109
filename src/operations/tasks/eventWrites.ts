import { call, mayFail, type Write } from '@/app/backend/commit/writes';

export type BusinessEvent = [
  companyId: string,
  event: string,
  entityType: string,
  entityId: string,
  payload?: Record<string, unknown>,
];

/**
 * Reports a business event in the commit that brings it about, after the record's own write: the company's rules raise their tasks,
 * and the tasks that waited for the event close. The receipt or bill stands whether or not that succeeds.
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
