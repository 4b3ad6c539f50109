/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { update } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf } from '@/app/backend/requests';

type Data = Record<string, unknown>;

/**
 * `typed` is what the caller gave, `columns` what is written. They are kept apart because the
 * columns also carry times taken at each call: the same data gives the same `typed` again, but
 * other columns.
 */
async function change(id: string, typed: Data, columns: Data) {
  await commit({ on: ['companies', id], typed }, [update('companies', { id }, { set: columns })]);
}

async function read<Column extends string, Value>(companyId: string, column: Column): Promise<Value | null> {
  const row = await dataOf<Record<Column, Value | null>>(
    supabase.from('companies').select(column).eq('id', companyId).single(),
  );
  return row[column];
}

/**
 * Replaces the stored data as a whole, unlike `updateCompanyAiContext`, which merges.
 */
export const updateOnboardingData = (companyId: string, data: Data): Promise<void> =>
  change(companyId, { onboarding: data }, { onboarding_data: data, updated_at: nowIso() });

/**
 * `completed_at` is spread in last, so it wins over one that `data` may bring.
 */
export const completeOnboarding = (companyId: string, data: Data): Promise<void> =>
  change(
    companyId,
    { completed: data },
    { onboarding_completed: true, onboarding_data: { ...data, completed_at: nowIso() } },
  );

export const hasCompletedOnboarding = async (companyId: string): Promise<boolean> =>
  (await read<'onboarding_completed', boolean>(companyId, 'onboarding_completed')) ?? false;

/** What the assistant is told about the company. */
export const getCompanyAiContext = (companyId: string): Promise<Data | null> =>
  read<'ai_context', Data>(companyId, 'ai_context');

export async function updateCompanyAiContext(companyId: string, changes: Data): Promise<void> {
  // The writes are given as a function, since they depend on the context as stored, which has to
  // be read first. `was` hands on the context that the merge started from.
  await commit({ on: ['companies', companyId], typed: { ai_context: changes } }, async () => {
    const ai_context = await getCompanyAiContext(companyId);
    // Merges the top level only: a nested object in `changes` replaces the stored one entirely. A
    // context that is still null spreads to nothing, so the first change simply becomes the
    // context.
    const set = { ai_context: { ...ai_context, ...changes }, updated_at: nowIso() };
    return [update('companies', { id: companyId }, { set, was: { ai_context } })];
  });
}
