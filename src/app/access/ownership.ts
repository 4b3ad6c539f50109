interface OwnershipRule {
  column: string;
  /** Whose id the column holds: the employee's `users` row or the worker profile. */
  kind: 'user' | 'worker';
}

export interface OwnerIds {
  userId?: string | null;
  workerId?: string | null;
}

const user = (column: string): OwnershipRule => ({ column, kind: 'user' });
const worker = (column: string): OwnershipRule => ({ column, kind: 'worker' });

const OWNERSHIP_RULES: Readonly<Record<string, readonly OwnershipRule[]>> = {
  orders: [user('sales_representative_id'), user('created_by')],
  quotes: [user('created_by')],
  leads: [user('assigned_to'), user('created_by')],
  customers: [user('assigned_sales_rep_id'), user('created_by')],
  sessions: [user('salesman_id'), worker('salesman_worker_id')],
  invoices: [user('created_by')],
  frontoffice: [user('assigned_by')],
};

const idFor = (rule: OwnershipRule, ids: OwnerIds) => (rule.kind === 'worker' ? ids.workerId : ids.userId);

/** Narrows a list query to the user's own rows. Without an id to compare with, the query stays as it is. */
export function applyOwnershipFilter<Q extends { or(filters: string): Q }>(
  query: Q,
  entity: string,
  ids: OwnerIds,
): Q {
  const terms = (OWNERSHIP_RULES[entity] ?? []).flatMap((rule) => {
    const id = idFor(rule, ids);
    return id ? [`${rule.column}.eq.${id}`] : [];
  });
  return terms.length ? query.or(terms.join(',')) : query;
}

export function isOwnedByUser(entity: string, record: object | null | undefined, ids: OwnerIds): boolean {
  if (!record) return false;
  const rules = OWNERSHIP_RULES[entity];
  if (!rules) return true;
  return rules.some((rule) => {
    const id = idFor(rule, ids);
    return !!id && (record as Record<string, unknown>)[rule.column] === id;
  });
}
