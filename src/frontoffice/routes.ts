/*
 * Ties the names of the front office's screens to their components and to the parameters they
 * take.
 */
import { type PeriodParams, route } from '@/app/navigation/route';
import type { BucketItem } from '@/sales/cart/bucketItems';

/**
 * Each `require` stands inside a function, so a screen's module is loaded when that function runs,
 * not when this table is imported.
 */
export const frontOfficeRoutes = {
  FrontOffice: route({ screen: () => require('./desk/FrontOfficeScreen').FrontOfficeScreen }),
  SessionDetail: route<{ sessionId: string }>({
    screen: () => require('./detail/SessionDetailScreen').SessionDetailScreen,
  }),
  MySessions: route({ screen: () => require('./mine/MySessionsScreen').MySessionsScreen }),
  Sessions: route<PeriodParams>({ screen: () => require('./board/SessionsScreen').SessionsScreen }),
  SubmitApproval: route<{ bucketItems: readonly BucketItem[]; total: number; sessionId: string }>({
    screen: () => require('./approval/SubmitApprovalScreen').SubmitApprovalScreen,
  }),
};
