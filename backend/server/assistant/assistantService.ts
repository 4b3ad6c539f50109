import { bearerEmployee, type Employee } from '../identity/verify';
import type { Service, Services } from '../service';
import { authorityOf } from './authority';
import { auditOf } from './claims/audit';
import { FEED_ANSWERS } from './feed/feedAnswers';
import { advanceExecution, noteFeedback, startExecution } from './procedures/executions';
import { bodyOf, refusal } from './replies';
import { missionOf, nextActionsOf } from './work';

export const ASSISTANT_PREFIX = '/assistant';

/** Handles one kind of request. What it answers is sent as JSON, unless it is a `Response` such as a `refusal`. */
type Answer = (
  services: Services,
  employee: Employee,
  query: URLSearchParams,
  body: Record<string, unknown>,
) => Promise<unknown>;

const answers: Record<string, Answer> = {
  ...FEED_ANSWERS,
  'GET /me/work': ({ db }, employee) => missionOf(db, employee),
  'GET /me/authority': ({ db }, employee) => authorityOf(db, employee),
  'GET /me/claims': async ({ db }, employee, query) =>
    (await auditOf(db, employee, query.get('claimId') ?? '')) ?? refusal(404, 'not_found'),
  'POST /sop/start': ({ db }, employee, _, body) => startExecution(db, employee, body),
  'POST /sop/advance': ({ db }, employee, _, body) => advanceExecution(db, employee, body),
  'POST /sop/feedback': ({ db }, employee, _, body) => noteFeedback(db, employee, body),
  'GET /next-actions': ({ db }, employee, query) =>
    nextActionsOf(db, employee, Number(query.get('limit')) || 5),
};

/**
 * Stands in for the hosted assistant service: work queue, feed, claims and guided procedures, from the company's own rows. The
 * ID token tells which employee asks.
 */
export const assistantService: Service = {
  prefix: ASSISTANT_PREFIX,
  async handle(request, services) {
    const employee = await bearerEmployee(request, services);
    if (!employee) return refusal(401, 'unauthorized');
    const { pathname, searchParams } = new URL(request.url);
    const question = `${request.method} ${pathname.slice(ASSISTANT_PREFIX.length)}`;
    const answer = Object.hasOwn(answers, question) ? answers[question] : undefined;
    if (!answer) return refusal(404, 'not_available');
    const reply = await answer(services, employee, searchParams, await bodyOf(request));
    return reply instanceof Response ? reply : Response.json(reply);
  },
};
