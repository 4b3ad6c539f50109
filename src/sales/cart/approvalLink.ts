import { supabase } from '@/app/backend/client';

/** Notes on cart lines which approval they wait for. A failure is only logged: the request itself is written already. */
export async function linkCartLines(companyId: string, bucketItemIds: string[], instanceId: string) {
  if (bucketItemIds.length === 0) return;
  try {
    const { error } = await supabase
      .from('sales_bucket')
      .update({ approval_instance_id: instanceId })
      .eq('company_id', companyId)
      .in('id', bucketItemIds);
    if (error) throw error;
  } catch (error) {
    console.warn('Warning: Failed to link bucket items to approval:', error);
  }
}
