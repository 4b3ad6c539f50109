/** One tab of the bottom bar. */
export interface TabDefinition {
  /**
   * Serves as both the React key and the route name of the tab, so it must be unique within the
   * list. The tab navigator also compares it with 'home' to show a sole home tab without a bar.
   */
  name: string;
  label: string;
  /**
   * An Ionicons name for the unfocused tab; activeIcon replaces it on focus. As a plain string, a
   * wrong name passes the compiler.
   */
  icon: string;
  activeIcon: string;
  /**
   * A key of TAB_SCREENS, not a component; the tab navigator resolves it.
   */
  component: string;
  badge?: number | string;
}

/** The same four for every role. */
export const UNIVERSAL_TABS: TabDefinition[] = [
  {
    name: 'home',
    label: 'Home',
    icon: 'compass-outline',
    activeIcon: 'compass',
    component: 'HomeScreen',
  },
  {
    name: 'operations',
    label: 'Operations',
    icon: 'layers-outline',
    activeIcon: 'layers',
    component: 'OperationsHubScreen',
  },
  { name: 'crm', label: 'CRM', icon: 'id-card-outline', activeIcon: 'id-card', component: 'CrmScreen' },
  {
    name: 'sales',
    label: 'Sales',
    icon: 'cart-outline',
    activeIcon: 'cart',
    component: 'SalesBucketScreen',
  },
];

/** The role's row of `mobile_navigation_configs`. */
export interface NavigationConfigRecord {
  company_id: string;
  role_id: string;
  /** Changes no tab; the scanner offers its stock actions where "operations" is listed. */
  enabled_tabs: string[] | null;
  dashboard_persona_id: string | null;
  dashboard_persona?: { display_name?: string | null; name?: string | null } | null;
}

/** The role's active row of `qr_scan_permissions`: what the scanner shows and offers. */
export interface QrScanPermissions {
  id: string;
  company_id: string;
  role_id: string;
  role_name: string | null;
  /**
   * Like the other flags, this can be null, which is neither a grant nor a refusal, so a reader
   * must choose how to treat it.
   */
  can_see_cost_price: boolean | null;
  can_see_margin: boolean | null;
  can_see_supplier: boolean | null;
  can_see_warehouse_location: boolean | null;
  can_see_bin_location: boolean | null;
  can_see_quantity_details: boolean | null;
  can_see_reserved_quantity: boolean | null;
  can_see_category: boolean | null;
  can_see_brand: boolean | null;
  can_see_material: boolean | null;
  can_see_finish: boolean | null;
  can_see_style: boolean | null;
  can_see_size: boolean | null;
  can_see_description: boolean | null;
  can_see_hsn_tax: boolean | null;
  can_see_images: boolean | null;
  can_view_details: boolean | null;
  can_adjust_stock: boolean | null;
  can_transfer_stock: boolean | null;
  can_edit_product: boolean | null;
  can_add_to_bucket: boolean | null;
  can_apply_discount: boolean | null;
  max_discount_percent: number | null;
  can_sell_from_mrp: boolean | null;
  /**
   * Typed as unknown, so a reader has to check its shape before using it.
   */
  context_overrides: unknown;
  /**
   * readQRScanPermissions asks only for rows where this is true.
   */
  is_active: boolean | null;
}
