import { route } from '@/app/navigation/route';

export const deliveriesRoutes = {
  Deliveries: route(),
  DeliveryDetails: route<{ delivery: object }>(),
  DeliveryCompletion: route<{ delivery: object }>(),
  DriverRoute: route(),
  DriverCollections: route(),
  DeliveryAssignment: route(),
  AssignDriver: route<{ dnIds: string[]; total: number }>(),
  CashierSettlement: route(),
};
