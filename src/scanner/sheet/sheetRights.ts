import type { QrScanPermissions } from '@/app/access/navigationRecords';

interface RightsInput {
  /** The role's scan permissions; null when it has none or they could not be read. */
  row: Partial<QrScanPermissions> | null;
  context: string;
  mayViewCart: boolean;
  enabledTabs: readonly string[];
}

export type SheetRights = ReturnType<typeof sheetRights>;

/**
 * Which facts the sheet shows and which buttons it offers. What customers may see anyway, such as the picture, is shown unless the role
 * forbids it; everything else only if the role allows it.
 */
export function sheetRights({ row, context, mayViewCart, enabledTabs }: RightsInput) {
  const unlessRefused = (field: keyof QrScanPermissions) => row?.[field] !== false;
  const granted = (field: keyof QrScanPermissions) => row?.[field] === true;
  const canAddToBucket = row ? granted('can_add_to_bucket') : mayViewCart;
  const isSelling = context === 'sales' || (context === 'general' && mayViewCart);
  const isKeepingStock =
    context === 'warehouse' || (context === 'general' && enabledTabs.includes('operations'));
  return {
    showImages: unlessRefused('can_see_images'),
    showCategory: unlessRefused('can_see_category'),
    showBrand: unlessRefused('can_see_brand'),
    showDescription: unlessRefused('can_see_description'),
    showWarehouseLocation: unlessRefused('can_see_warehouse_location'),
    showBinLocation: unlessRefused('can_see_bin_location'),
    showQuantityDetails: unlessRefused('can_see_quantity_details'),
    showMaterial: granted('can_see_material'),
    showFinish: granted('can_see_finish'),
    showStyle: granted('can_see_style'),
    showSize: granted('can_see_size'),
    showHsnTax: granted('can_see_hsn_tax'),
    showCostPrice: granted('can_see_cost_price'),
    showMargin: granted('can_see_margin'),
    showSupplier: granted('can_see_supplier'),
    canViewDetails: granted('can_view_details'),
    canEditProduct: granted('can_edit_product'),
    canAdjustStock: isKeepingStock && granted('can_adjust_stock'),
    canTransferStock: isKeepingStock && granted('can_transfer_stock'),
    canAddToBucket: isSelling && canAddToBucket,
    canApplyDiscount: canAddToBucket && granted('can_apply_discount'),
    canSellFromMrp: granted('can_sell_from_mrp'),
    roleMaxDiscountPercent: row?.max_discount_percent ?? 0,
  };
}
