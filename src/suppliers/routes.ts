import { route } from '@/app/route';

export const suppliersRoutes = {
  Suppliers: route(),
  SupplierDetail: route<{ mode?: string; supplierId?: string } | undefined>(),
};
