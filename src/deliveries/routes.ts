import { route } from '@/app/navigation/route';
import type { DeliveryDetail } from './details/deliveryDetail';
import type { DeliveryListItem } from './list/listItem';

export const deliveriesRoutes = {
  /** A notification names its delivery, but the list opens whole. */
  Deliveries: route<{ deliveryId?: string } | undefined>({
    screen: () => require('./list/DeliveriesScreen').DeliveriesScreen,
  }),
  /** The id is enough; a whole row of the list is shown until the note is read. */
  DeliveryDetails: route<{ delivery: DeliveryListItem | { id: string } }>({
    screen: () => require('./details/DeliveryDetailsScreen').DeliveryDetailsScreen,
  }),
  DeliveryCompletion: route<{ delivery: DeliveryDetail }>({
    screen: () => require('./completion/DeliveryCompletionScreen').DeliveryCompletionScreen,
  }),
  DriverRoute: route({ screen: () => require('./route/DriverRouteScreen').DriverRouteScreen }),
  DriverCollections: route({
    screen: () => require('./collections/DriverCollectionsScreen').DriverCollectionsScreen,
  }),
  DeliveryAssignment: route({
    screen: () => require('./dispatch/DeliveryAssignmentScreen').DeliveryAssignmentScreen,
  }),
  AssignDriver: route<{ dnIds: string[]; drivers?: (string | null)[]; total: number }>({
    screen: () => require('./dispatch/AssignDriverScreen').AssignDriverScreen,
  }),
  CashierSettlement: route({
    screen: () => require('./settlement/CashierSettlementScreen').CashierSettlementScreen,
  }),
};
