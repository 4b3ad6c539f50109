/*
 * Reads a role's navigation and permission rows, and its company's business models, from Supabase.
 * The queries go through dataOf, and the role reads filter on both company and role. Absence is
 * answered in two ways: lists become empty, while a single configuration row becomes null.
 */
import { supabase } from '../backend/client';
import { isWebPage } from '../backend/failures';
import { dataOf } from '../backend/requests';
import type { NavigationConfigRecord, QrScanPermissions } from './navigationRecords';
import type { ScreenPermission } from './permissions';

/** Whose configuration is read: one role of one company. */
export interface RoleKey {
  companyId: string;
  roleId: string;
}

const QR_SCAN_COLUMNS =
  'id, company_id, role_id, role_name, can_see_cost_price, can_see_margin, can_see_supplier, can_see_warehouse_location, can_see_bin_location, can_see_quantity_details, can_see_reserved_quantity, can_see_category, can_see_brand, can_see_material, can_see_finish, can_see_style, can_see_size, can_see_description, can_see_hsn_tax, can_see_images, can_view_details, can_adjust_stock, can_transfer_stock, can_edit_product, can_add_to_bucket, can_apply_discount, max_discount_percent, can_sell_from_mrp, context_overrides, is_active';

/**
 * single() treats a missing row as an error, so a company without a business_config row rejects
 * here. A row whose column is null gives an empty list.
 */
export async function readBusinessModels(companyId: string): Promise<unknown[]> {
  const { business_models } = await dataOf<{ business_models: unknown[] | null }>(
    supabase.from('business_config').select('business_models').eq('company_id', companyId).single(),
  );
  return business_models ?? [];
}

/**
 * maybeSingle() answers null for a role without a configuration; more than one matching row is
 * still an error.
 */
export const readNavigationConfig = (role: RoleKey): Promise<NavigationConfigRecord | null> =>
  dataOf(
    supabase
      .from('mobile_navigation_configs')
      .select('*')
      .match({ company_id: role.companyId, role_id: role.roleId })
      .maybeSingle(),
    'navigation config fetch',
  );

export async function readScreenPermissions(role: RoleKey): Promise<ScreenPermission[]> {
  const rows = await dataOf<ScreenPermission[] | null>(
    supabase
      .from('mobile_screen_permissions')
      .select('*')
      .match({ company_id: role.companyId, role_id: role.roleId }),
    'screen permissions fetch',
  ).catch((error) => {
    // Only a message that is a web page is replaced. Any other error is rethrown as the same
    // object, so its code and other fields survive.
    throw pageInPlaceOfData(error.message) ?? error;
  });
  // A gateway may answer nothing at all.
  return rows ?? [];
}

/**
 * Inactive rows are left out by the query, so a role whose only row is inactive reads as null,
 * just like a role with no row.
 */
export const readQRScanPermissions = (role: RoleKey): Promise<QrScanPermissions | null> =>
  dataOf(
    supabase
      .from('qr_scan_permissions')
      .select(QR_SCAN_COLUMNS)
      .match({ company_id: role.companyId, role_id: role.roleId, is_active: true })
      .maybeSingle(),
    'QR scan permissions fetch',
  );

/** Captive networks answer with a web page. Its title is readable, unlike its source. */
function pageInPlaceOfData(message: string): Error | null {
  if (!isWebPage(message)) return null;
  // Finds the title in any letter case and whatever attributes its tag has: a page titled "Hotel
  // Wi-Fi" gives an error with that message. A missing or blank title leads to the fixed text
  // below.
  const title = /<title[^>]*>([^<]*)<\/title>/i.exec(message)?.[1]?.trim();
  return new Error(title || 'Supabase returned HTML error (possible SSL/connectivity issue)');
}
