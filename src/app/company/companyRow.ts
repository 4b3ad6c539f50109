import { supabase } from '../backend/client';
import { isPassing } from '../backend/failures';

/** Reads columns of the signed-in company. Empty when the backend refuses them; a lost network is thrown. */
export async function readCompanyColumns<Row>(companyId: string, columns: string): Promise<Row | null> {
  const { data, error } = await supabase
    .from('companies')
    .select(columns)
    .eq('id', companyId)
    .maybeSingle<Row>();
  if (isPassing(error)) throw error;
  return data as Row | null;
}
