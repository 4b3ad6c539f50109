/*
 * Registers the scanner as a full-screen modal that can be opened without params.
 */
import { route } from '@/app/navigation/route';
import type { ScanContext } from '@/inventory/codes/resolveCode';

export const scannerRoutes = {
  QRScanner: route<{ context?: ScanContext; qrIdentifier?: string } | undefined>({
    opens: 'fullScreenModal',
    // Requiring inside the function puts off loading the screen's module until it is called.
    screen: () => require('./QRScannerScreen').QRScannerScreen,
  }),
};
