import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchQRScanPermissions } from '@/app/access/navigationState';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAppDispatch, useAppSelector } from '@/app/store';
import { NOT_FOUND, type QrScanResult, scanQRCode } from '@/inventory/codes/resolveCode';
import { vibrate } from '@/platform/vibrate';
import { logProductEnquiry } from '@/sales/cart/enquiries';
import { useSession } from '@/sales/sessions/SessionContext';
import { isAlertOpen, showAlert } from '@/ui/asking/alerts';
import { useReturn } from '@/ui/read/useReturn';
import { isToday } from '@/ui/time/dates';
import { type CaptureSessionLink, readCaptureLink } from './captureLink';

export type ScanMode = 'qr' | 'barcode';

const CAPTURE_PAUSE_MS = 800;
/** A code is ignored for so long after its alert or its sheet is closed, so that its user can move the phone away. */
const REST_MS = 2000;

function playScanSound(isSuccess: boolean) {
  try {
    vibrate(isSuccess ? 100 : [0, 200, 100, 200]);
  } catch (error) {
    console.error('Sound feedback error:', error);
  }
}

/** Decides what happens with each code that the camera reads: it opens a document capture or the sheet of a product. */
export function useScanner(scanContext: string, directIdentifier?: string) {
  const navigation = useAppNavigation();
  const dispatch = useAppDispatch();
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  const roleId = useAppSelector((state) => state.auth.user?.role_id);
  const { sessionId, startedAt, refreshSession, incrementProductsScanned } = useSession();
  const [scanMode, setScanMode] = useState<ScanMode>('qr');
  const [isPaused, setPaused] = useState(false);
  const [isResolving, setResolving] = useState(false);
  const [result, setResult] = useState<QrScanResult | null>(null);
  /**
   * The scan that is being looked up or shown; other codes are ignored meanwhile. A ref, since the camera reads the next code before
   * React has rendered. An answer to a scan that is no longer the current one is dropped.
   */
  const lock = useRef<{ text: string } | null>(null);
  const resting = useRef({ text: '', until: 0 });

  const resetScanner = useCallback(() => {
    lock.current = null;
    setResult(null);
    setPaused(false);
    setResolving(false);
  }, []);

  function rest(text: string) {
    resting.current = { text, until: Date.now() + REST_MS };
  }

  function closeSheet() {
    if (lock.current) rest(lock.current.text);
    resetScanner();
  }

  function refuse(text: string, title: string, message: string) {
    const close = () => rest(text);
    showAlert(title, message, [{ text: 'OK', onPress: close }], { onDismiss: close });
  }

  function openCapture(text: string, { session, company }: CaptureSessionLink) {
    if (!session) return refuse(text, 'Invalid QR', 'This capture code is missing its session.');
    if (company && companyId && company !== companyId) {
      return refuse(
        text,
        'Different company',
        'This capture code was created for a different company. Sign in to that company on this device to use it.',
      );
    }
    setPaused(true);
    navigation.navigate('DocumentCapture', { captureSessionId: session });
    setTimeout(() => lock.current || setPaused(false), CAPTURE_PAUSE_MS);
  }

  async function resolve(text: string) {
    const scan = { text };
    lock.current = scan;
    setPaused(true);
    setResolving(true);
    const answer = await scanQRCode({ qrIdentifier: text, scanContext }).catch(() => null);
    if (lock.current !== scan) return;
    playScanSound(!!answer?.success);
    if (!answer?.success) {
      resetScanner();
      if (answer) refuse(text, 'Scan Failed', answer.message || NOT_FOUND);
      else refuse(text, 'Error', 'Failed to process QR code');
      return;
    }
    console.log('[QR_RESULT]', answer);
    setResolving(false);
    setResult(answer);
    if (!answer.productId) return;
    const logged = await logProductEnquiry({
      productId: answer.productId,
      action: 'scanned',
      sessionId,
      scanType: scanMode,
      unitPrice: answer.sellingPrice,
      quantity: 1,
    });
    console.log('[SCAN]', logged);
    if (logged.success) incrementProductsScanned();
  }

  function take(text: string) {
    const link = readCaptureLink(text);
    if (link) openCapture(text, link);
    else void resolve(text);
  }

  function handleBarCodeScanned(text: string) {
    const isResting = text === resting.current.text && Date.now() < resting.current.until;
    if (!lock.current && !isResting && !isAlertOpen() && navigation.isFocused()) take(text);
  }

  const direct = useRef(directIdentifier ? () => take(String(directIdentifier)) : null);
  useFocusEffect(
    useCallback(() => {
      resetScanner();
      if (companyId && roleId) void dispatch(fetchQRScanPermissions({ companyId, roleId }));
      direct.current?.();
      direct.current = null;
      return () => {
        lock.current = null;
      };
    }, [companyId, roleId, dispatch, resetScanner]),
  );

  // A phone that was left on overnight still shows yesterday's customer, into whose cart the goods of today's would go. On any other day the
  // session stays while the scanner is open: the desk may send somebody while the goods of a customer without a session are shown. Goods that
  // are shown stay with the customer for whom they were scanned.
  const leaveYesterday = useCallback(() => {
    if (!result && startedAt && !isToday(startedAt)) void refreshSession();
  }, [result, startedAt, refreshSession]);
  useEffect(leaveYesterday, [leaveYesterday]);
  useReturn(leaveYesterday, true);
  useNoticeArrival(async () => leaveYesterday());

  const rearm = () => setPaused(false);
  const chooseMode = (mode: ScanMode) => {
    setScanMode(mode);
    rearm();
  };
  return { scanMode, chooseMode, isPaused, isResolving, rearm, result, closeSheet, handleBarCodeScanned };
}
