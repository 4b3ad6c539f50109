import { route } from '@/app/navigation/route';

export const inventoryRoutes = {
  InventoryHub: route(),
  ProductDetail: route<{ productId: string }>(),
  StockAdjustment: route<{ productId?: string; mode?: string } | undefined>(),
  StockTransfer: route<{ productId?: string; fromWarehouseId?: string } | undefined>(),
  QRScanner: route<{ context?: string; qrIdentifier?: string } | undefined>({ opens: 'fullScreenModal' }),
  ProductMigration: route(),
  StockReconciliation: route(),
  SupplierMapping: route(),
};
