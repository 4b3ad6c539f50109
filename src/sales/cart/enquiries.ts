/*
 * Builds log entries about products and searches, sends some of them, and reads the entries of a
 * session back. The two entry builders send nothing themselves: they give a `Write`, which a
 * caller can put into a commit beside the change it describes. Both pass through one helper that
 * adds the employee and the company. The functions that log on their own send a single `Write`
 * under a new id, and turn a failure into a result with `success: false` instead of throwing.
 */
import { supabase } from '@/app/backend/client';
import { send } from '@/app/backend/commit/send';
import { callForSuccess, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { failedAnswer } from '../failedAnswer';

type EnquiryAction =
  'scanned' | 'quantity_changed' | 'discount_requested' | 'removed_from_bucket' | 'custom_product_added';

interface EnquiryResult {
  success: boolean;
  enquiryId?: string;
  error?: string;
}

/** A row of `product_enquiry_logs` with the product it is about. */
interface ProductEnquiryLogRecord {
  id: string;
  company_id: string;
  session_id: string | null;
  customer_id: string | null;
  product_id: string | null;
  action: string;
  quantity_enquired: number;
  unit_price_at_enquiry: number | null;
  created_at: string;
  /**
   * Filled by the `product:products(...)` part of the select, not by a column of the log table.
   */
  product?: {
    id: string;
    name: string;
    sku: string | null;
    selling_price: number | null;
    image_url: string | null;
  } | null;
}

interface ProductEnquiry {
  productId: string;
  action: EnquiryAction;
  sessionId?: string | null;
  scanType?: string;
  quantity?: number;
  unitPrice?: number;
}

interface CustomProductEnquiry {
  customProductId: string;
  action: EnquiryAction;
  sessionId?: string | null;
  customerId?: string | null;
  opportunityId?: string | null;
  quantity?: number;
  unitPrice?: number;
}

/** A log entry about a product, such as a changed quantity, for the commit that changes it. */
export const productEnquiry = (enquiry: ProductEnquiry): Write =>
  noted({
    p_product_id: enquiry.productId,
    p_action: enquiry.action,
    p_session_id: enquiry.sessionId || null,
    p_opportunity_id: null,
    p_customer_id: null,
    p_scan_type: enquiry.scanType || null,
    p_quantity: enquiry.quantity || 1,
    p_unit_price: enquiry.unitPrice || null,
  });

/**
 * Leaves `p_product_id` null, since the item is named by `p_custom_product_id`. Unlike
 * `productEnquiry`, it also passes on a customer and an opportunity. In both, `||` replaces zeros
 * as well as missing values: a quantity of 0 is logged as 1, and a unit price of 0 as null.
 */
export const customProductEnquiry = (enquiry: CustomProductEnquiry): Write =>
  noted({
    p_product_id: null,
    p_action: enquiry.action,
    p_session_id: enquiry.sessionId || null,
    p_opportunity_id: enquiry.opportunityId || null,
    p_customer_id: enquiry.customerId || null,
    p_scan_type: null,
    p_quantity: enquiry.quantity || 1,
    p_unit_price: enquiry.unitPrice || null,
    p_custom_product_id: enquiry.customProductId,
  });

/**
 * The employee and company are read when the entry is built, not when it is sent. `p_user_id`
 * stands after the spread, so no field of the entry can replace it.
 */
function noted(enquiry: object): Write {
  const { userId, companyId } = getUserAndCompany();
  return callForSuccess('log_product_enquiry', { p_company_id: companyId, ...enquiry, p_user_id: userId });
}

/** Logs what was done with a product by itself, such as a scan. Callers don't wait for it. */
export async function logProductEnquiry(enquiry: ProductEnquiry): Promise<EnquiryResult> {
  try {
    // The entry is built inside the `try`, so that an error while building it is answered like one
    // while sending. One `Write` goes in, so the first answer is the one that belongs to it.
    const [answer] = (await send(newId(), [productEnquiry(enquiry)])) as [{ enquiry_id?: string }];
    return { success: true, enquiryId: answer.enquiry_id };
  } catch (error) {
    return failedAnswer(error, 'Failed to log enquiry', '📝 [ENQUIRY LOG] Error:');
  }
}

/** No screen uses it yet. What was enquired about during a session, newest first. */
export async function getSessionEnquiries(sessionId: string): Promise<ProductEnquiryLogRecord[]> {
  try {
    const { companyId } = getUserAndCompany();
    const { data, error } = await enquiriesOf(
      companyId,
      sessionId,
      '*, product:products(id, name, sku, selling_price, image_url)',
    )
      .order('created_at', { ascending: false })
      .overrideTypes<ProductEnquiryLogRecord[], { merge: false }>();
    // Supabase hands a failed query back as `error` rather than throwing, so it is thrown here to
    // reach the `catch`. Callers then get an empty list, the same as for a session without
    // entries.
    if (error) throw error;
    return data;
  } catch (error) {
    console.error('Get enquiries error:', error);
    return [];
  }
}

/** No screen uses it yet. */
export async function logProductSearch(search: {
  searchQuery: string;
  searchType?: string;
  filters?: object;
  resultsCount?: number;
  sessionId?: string | null;
}): Promise<{ success: boolean; searchId?: string; error?: string }> {
  try {
    const { companyId } = getUserAndCompany();
    const logging = callForSuccess('log_product_search', {
      p_company_id: companyId,
      p_search_query: search.searchQuery,
      p_search_type: search.searchType || 'text',
      p_filters: search.filters || {},
      p_results_count: search.resultsCount || 0,
      p_session_id: search.sessionId || null,
    });
    const [answer] = (await send(newId(), [logging])) as [{ search_id?: string }];
    return { success: true, searchId: answer.search_id };
  } catch (error) {
    return failedAnswer(error, 'Failed to log search', 'Log search error:');
  }
}

/**
 * Gives the query unsent, so that a caller can still add an order before awaiting it. As `columns`
 * is a plain string, the row type can't be derived from it, and the caller has to name it.
 */
export const enquiriesOf = (companyId: string, sessionId: string, columns: string) =>
  supabase
    .from('product_enquiry_logs')
    .select(columns)
    .match({ company_id: companyId, session_id: sessionId });
