import { commit } from '@/app/backend/commit/commit';
import { newId } from '@/app/backend/ids';
import { trying } from '@/app/backend/requests';
import { type BusinessEvent, taskTriggers } from './eventWrites';

/** Reports an event by itself. */
export const evaluateTaskTriggers = (...event: BusinessEvent) =>
  trying('evaluate triggers', () => commit(newId(), taskTriggers(...event)));
