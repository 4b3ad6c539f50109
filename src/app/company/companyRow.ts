import { supabase } from '../backend/client';
import { isPassing } from '../backend/failures';

/** These columns of the company; none when the backend refuses them. A lost network is never taken for that, and is thrown. */
export async function readCompanyColumns<Row>(
  companyId: string,
  columns: string,
  { retry = true } = {},
): Promise<Row | null> {
  const { data, error } = await supabase
    .from('companies')
    .select(columns)
    .eq('id', companyId)
    .maybeSingle<Row>()
    .retry(retry);
  if (isPassing(error)) throw error;
  return data as Row | null;
}
