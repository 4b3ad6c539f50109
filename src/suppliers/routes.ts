import { route } from '@/app/navigation/route';

export const suppliersRoutes = {
  Suppliers: route(),
  SupplierDetail: route<{ mode?: string; supplierId?: string } | undefined>(),
};
