import { route } from '@/app/navigation/route';

export const payablesRoutes = {
  DocumentCapture: route<{ captureSessionId?: string } | undefined>({ opens: 'fullScreenModal' }),
  DocumentInbox: route(),
  DocumentReview: route<{ documentId: string }>(),
  VendorBills: route(),
  SelectGRN: route({ opens: 'modal' }),
  VendorReturns: route(),
  VendorCredits: route(),
};
