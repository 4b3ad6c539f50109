import { bearerEmployee, type Employee } from '../identity/verify';
import type { Service, Services } from '../service';
import { authorityOf } from './authority';
import { missionOf, nextActionsOf } from './work';

export const ASSISTANT_PREFIX = '/assistant';

type Answer = (services: Services, employee: Employee, query: URLSearchParams) => Promise<unknown>;

const answers: Record<string, Answer> = {
  'GET /me/work': ({ db }, employee) => missionOf(db, employee),
  'GET /me/authority': ({ db }, employee) => authorityOf(db, employee),
  'GET /next-actions': ({ db }, employee, query) =>
    nextActionsOf(db, employee, Number(query.get('limit')) || 5),
};

/** The maker's assistant, as far as it can tell from the company's own rows. It knows the employee by the ID token. */
export const assistantService: Service = {
  prefix: ASSISTANT_PREFIX,
  async handle(request, services) {
    const employee = await bearerEmployee(request, services);
    if (!employee) return Response.json({ error: 'unauthorized' }, { status: 401 });
    const { pathname, searchParams } = new URL(request.url);
    const question = `${request.method} ${pathname.slice(ASSISTANT_PREFIX.length)}`;
    const answer = Object.hasOwn(answers, question) ? answers[question] : undefined;
    if (!answer) return Response.json({ error: 'not_available' }, { status: 404 });
    return Response.json(await answer(services, employee, searchParams));
  },
};
