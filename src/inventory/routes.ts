/*
 * Ties each inventory route name to its screen and parameter types. The `require` calls sit inside
 * functions, so a screen's module loads when its function is called and not when this table is
 * imported.
 */
import { route } from '@/app/navigation/route';
import type { Direction } from './stockForms/reasons';

export const inventoryRoutes = {
  InventoryHub: route({ screen: () => require('./hub/InventoryScreen').InventoryScreen }),
  ProductDetail: route<{ productId: string }>({
    screen: () => require('./detail/ProductDetailScreen').ProductDetailScreen,
  }),
  StockAdjustment: route<{ productId?: string; mode?: Direction } | undefined>({
    // The parameters may be left out altogether, so the screen has to cope with `undefined`.
    screen: () => require('./stockForms/StockAdjustmentScreen').StockAdjustmentScreen,
  }),
  StockTransfer: route<{ productId?: string; fromWarehouseId?: string } | undefined>({
    screen: () => require('./stockForms/StockTransferScreen').StockTransferScreen,
  }),
  ProductMigration: route({ screen: () => require('./retired/RetiredTools').ProductMigrationScreen }),
  StockReconciliation: route({ screen: () => require('./retired/RetiredTools').StockReconciliationScreen }),
  SupplierMapping: route({ screen: () => require('./retired/RetiredTools').SupplierMappingScreen }),
};
