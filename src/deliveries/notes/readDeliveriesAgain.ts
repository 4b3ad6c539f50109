import { readAgain } from '@/ui/read/readAgain';

/** After a note has changed: every list, the route and the home card. */
export const readDeliveriesAgain = () =>
  Promise.all([readAgain(['deliveries']), readAgain(['driver-today-mission'])]);
