/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { insert, remove } from '@/app/backend/commit/writes';
import { dataOf } from '@/app/backend/requests';
import { rowsOf } from './answers';

/** How a company does business, and the modules that go with it. */
interface BusinessModelRecord {
  id: string;
  name: string;
  is_active: boolean;
  display_order: number;
  /**
   * Null counts as no modules; see `getDefaultModulesForBusinessModel`.
   */
  default_modules: string[] | null;
  ai_features: string[] | null;
}

interface CompanyBusinessModel {
  business_model_id: string;
  is_primary: boolean;
  ai_features: string[] | null;
}

export const getBusinessModels = (): Promise<BusinessModelRecord[]> =>
  rowsOf<BusinessModelRecord>(
    supabase.from('business_models').select('*').eq('is_active', true).order('display_order'),
  );

/**
 * Doesn't ask for `is_active`, so a model that `getBusinessModels` leaves out still answers its
 * modules here.
 */
export async function getDefaultModulesForBusinessModel(id: string): Promise<string[]> {
  const { default_modules } = await dataOf<BusinessModelRecord>(
    supabase.from('business_models').select('*').eq('id', id).single(),
  );
  return default_modules ?? [];
}

export const getCompanyBusinessModels = (companyId: string): Promise<CompanyBusinessModel[]> =>
  rowsOf<CompanyBusinessModel>(supabase.rpc('get_company_business_models', { p_company_id: companyId }));

/**
 * Replaces the company's whole set of models. An empty `modelIds` leaves just the removal, and a
 * `primaryId` that isn't among them marks no row as primary.
 */
export async function setCompanyBusinessModels(company_id: string, modelIds: string[], primaryId: string) {
  // The removal stands before the inserts: a model that is in both the old and the new set is
  // taken out and written afresh, with `is_primary` worked out anew.
  await commit({ on: ['companies', company_id], typed: { modelIds, primaryId } }, [
    remove('company_business_models', { company_id }),
    ...modelIds.map((id) =>
      insert('company_business_models', {
        company_id,
        business_model_id: id,
        is_primary: id === primaryId,
      }),
    ),
  ]);
}
