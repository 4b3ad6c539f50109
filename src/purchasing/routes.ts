/*
 * Maps each purchasing screen's name to a `route`, whose type argument says which params the
 * screen takes; a union with `undefined` lets it open without them. Every `require` sits inside a
 * function, so importing this table loads no screen module: that waits until `screen` is called.
 */
import { route } from '@/app/navigation/route';
import type { ManufacturingQueueItem } from './queue/queueItems';

export const purchasingRoutes = {
  Receiving: route({ screen: () => require('./hub/ReceivingScreen').ReceivingScreen }),
  ReceiveGoods: route<{ poId?: string; grnId?: string } | undefined>({
    screen: () => require('./wizard/ReceiveGoodsScreen').ReceiveGoodsScreen,
  }),
  QualityInspection: route<{ grnId?: string } | undefined>({
    screen: () => require('./inspection/QualityInspectionScreen').QualityInspectionScreen,
  }),
  ManufacturingQueue: route({
    screen: () => require('./queue/ManufacturingQueueScreen').ManufacturingQueueScreen,
  }),
  PurchaseOrders: route({ screen: () => require('./orderList/PurchaseOrdersScreen').PurchaseOrdersScreen }),
  PODetail: route<{ poId: string }>({ screen: () => require('./orderDetail/PODetailScreen').PODetailScreen }),
  CreatePO: route<
    { items?: readonly ManufacturingQueueItem[]; preSelectedVendor?: string | null } | undefined
  >({
    screen: () => require('./orderForm/CreatePOScreen').CreatePOScreen,
  }),
};
