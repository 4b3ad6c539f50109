/*
 * Maps the supplier screens to routes; a screen's module is loaded only when its `screen` function
 * runs.
 */
import { route } from '@/app/navigation/route';

export const suppliersRoutes = {
  Suppliers: route({ screen: () => require('./list/SuppliersScreen').SuppliersScreen }),
  SupplierDetail: route<{ mode?: 'create' | 'edit' | 'view'; supplierId?: string } | undefined>({
    screen: () => require('./form/SupplierDetailScreen').SupplierDetailScreen,
  }),
};
