import { oneOf } from '@/app/backend/joinedRow';
import { requireCompany } from '@/app/backend/ownCompany';
import { trying, withTimeout } from '@/app/backend/requests';

const LIMIT = 15_000;

/** Runs requests for a company within the time limit, and fails in words for the user: "Failed to <do something>: <reason>". */
export async function attempt<Answer>(
  companyId: string,
  label: string,
  doSomething: string,
  work: () => PromiseLike<Answer>,
  limit = LIMIT,
): Promise<Answer> {
  requireCompany(companyId ?? '');
  return withTimeout(trying(doSomething, work), limit, label);
}

/** The row with each of the named relations as one object, or null. */
export function withSingle<Row extends object>(row: Row, ...relations: (keyof Row)[]): Row {
  return { ...row, ...Object.fromEntries(relations.map((name) => [name, oneOf(row[name])])) };
}

export const NEWEST_FIRST = { ascending: false };

export interface Named {
  id: string;
  name: string;
}
