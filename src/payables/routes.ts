import { route } from '@/app/navigation/route';

export const payablesRoutes = {
  DocumentCapture: route<{ captureSessionId?: string } | undefined>({
    opens: 'fullScreenModal',
    screen: () => require('./capture/DocumentCaptureScreen').DocumentCaptureScreen,
  }),
  DocumentInbox: route({ screen: () => require('./inbox/DocumentInboxScreen').DocumentInboxScreen }),
  DocumentReview: route<{ documentId: string }>({
    screen: () => require('./review/DocumentReviewScreen').DocumentReviewScreen,
  }),
  VendorBills: route({ screen: () => require('./list/VendorBillsScreen').VendorBillsScreen }),
  SelectGRN: route({
    opens: 'modal',
    screen: () => require('./selectReceipt/SelectGRNScreen').SelectGRNScreen,
  }),
  VendorReturns: route({ screen: () => require('./announced/announcedScreens').VendorReturnsScreen }),
  VendorCredits: route({ screen: () => require('./announced/announcedScreens').VendorCreditsScreen }),
};
