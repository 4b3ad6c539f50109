import { type PeriodParams, route } from '@/app/navigation/route';

export const frontOfficeRoutes = {
  FrontOffice: route(),
  SessionDetail: route<{ sessionId: string }>(),
  MySessions: route(),
  Sessions: route<PeriodParams>(),
  SubmitApproval: route<{ bucketItems: readonly object[]; total: number; sessionId: string }>(),
};
