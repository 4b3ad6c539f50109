import { supabase } from '@/app/backend/client';
import { withTimeout } from '@/app/backend/requests';
import { readCustomer } from '@/customers/service/customers';
import type { DeliveryCustomer } from './checkoutDelivery';
import type { TaxConfigurationRecord } from './checkoutTax';

/** The company's tax: the oldest active one that is not deducted at source. */
export async function readTaxConfiguration(companyId: string): Promise<TaxConfigurationRecord | null> {
  const { data, error } = await supabase
    .from('tax_configurations')
    .select('tax_name, tax_rate, is_gst')
    .eq('company_id', companyId)
    .eq('is_active', true)
    .eq('is_tds', false)
    .order('created_at', { ascending: true })
    .limit(1)
    .maybeSingle();
  if (error) {
    console.error('📍 [CHECKOUT] Failed to fetch tenant tax config:', error);
    throw error;
  }
  return data;
}

/**
 * Tries twice within the one time limit, since nobody can type an address until this has ended, and without the customer's the driver finds
 * no street.
 */
export const readDeliveryCustomer = (id: string): Promise<DeliveryCustomer | null> =>
  withTimeout(readCustomer(id).catch(() => readCustomer(id)));
