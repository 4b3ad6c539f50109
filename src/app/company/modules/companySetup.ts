import { supabase } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { done } from './answers';

type Data = Record<string, unknown>;

const change = (companyId: string, columns: Data): Promise<void> =>
  done(supabase.from('companies').update(columns).eq('id', companyId));

async function read<Column extends string, Value>(companyId: string, column: Column): Promise<Value | null> {
  const { data, error } = await supabase
    .from('companies')
    .select(column)
    .eq('id', companyId)
    .single<Record<Column, Value | null>>();
  if (error) throw error;
  return data[column];
}

export const updateOnboardingData = (companyId: string, data: Data): Promise<void> =>
  change(companyId, { onboarding_data: data, updated_at: nowIso() });

export const completeOnboarding = (companyId: string, data: Data): Promise<void> =>
  change(companyId, { onboarding_completed: true, onboarding_data: { ...data, completed_at: nowIso() } });

export const hasCompletedOnboarding = async (companyId: string): Promise<boolean> =>
  (await read<'onboarding_completed', boolean>(companyId, 'onboarding_completed')) ?? false;

/** What the assistant is told about the company. */
export const getCompanyAiContext = (companyId: string): Promise<Data | null> =>
  read<'ai_context', Data>(companyId, 'ai_context');

export async function updateCompanyAiContext(companyId: string, changes: Data): Promise<void> {
  const context = await getCompanyAiContext(companyId);
  await change(companyId, { ai_context: { ...context, ...changes }, updated_at: nowIso() });
}
