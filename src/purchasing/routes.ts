import { route } from '@/app/navigation/route';

export const purchasingRoutes = {
  Receiving: route(),
  ReceiveGoods: route<{ poId?: string; grnId?: string } | undefined>(),
  QualityInspection: route<{ grnId: string }>(),
  ManufacturingQueue: route(),
  PurchaseOrders: route(),
  PODetail: route<{ poId: string }>(),
  CreatePO: route<{ items?: readonly object[]; preSelectedVendor?: object } | undefined>(),
};
