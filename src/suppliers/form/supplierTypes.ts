/*
 * Holds how each supplier type is presented: its label, icon and colour.
 */
import type { SupplierType } from '@/inventory/suppliers/supplierRecords';
import { theme } from '@/ui/theme';
import type { Kind } from '../kinds';

const { colors } = theme;
/** Of what the company makes itself. */
export const OWN_PURPLE = '#9333EA';

type TypeKind = Kind & { value: SupplierType };
const EXTERNAL: TypeKind = {
  value: 'external_vendor',
  label: 'External Vendor',
  icon: 'storefront-outline',
  color: colors.brand.primary,
};
const OWN: TypeKind = {
  value: 'internal_manufacturing',
  label: 'Own Manufacturing',
  icon: 'construct-outline',
  color: OWN_PURPLE,
};

export const TYPES = [EXTERNAL, OWN];

/**
 * Any value other than the manufacturing one, even an empty or unknown string, is shown as an
 * external vendor.
 */
export const typeOf = (stored: string) => (stored === OWN.value ? OWN : EXTERNAL);
