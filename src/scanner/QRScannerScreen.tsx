/*
 * Shows a full-screen camera that reads QR codes or barcodes and opens a product sheet over it
 * when a code leads to a product. Until the camera permission is granted, a notice takes the place
 * of the whole screen. After that, codes go from the camera to useScanner, whose state decides
 * whether scanning pauses, a spinner turns or the sheet appears. A swipe down or the close button
 * leaves.
 */
import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { ActivityIndicator, Animated, StyleSheet } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Viewfinder } from '@/inventory/codes/Viewfinder';
import { Camera } from '@/platform/camera/Camera';
import type { CodeFormat } from '@/platform/camera/Camera.types';
import { useCameraPermission } from '@/platform/camera/useCameraPermission';
import { Segments } from '@/ui/fields/Segments';
import { Button } from '@/ui/kit';
import { Loading, Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { ProductSheet } from './sheet/ProductSheet';
import { type ScanMode, useScanner } from './useScanner';
import { useSwipeDown } from './useSwipeDown';

/**
 * The formats go straight to the camera, so a barcode is not looked for in QR mode, nor the other
 * way round.
 */
const MODES: Record<ScanMode, { title: string; hint: string; formats: CodeFormat[] }> = {
  qr: { title: 'QR Scanner', hint: 'Point camera at QR code', formats: ['qr'] },
  barcode: {
    title: 'Barcode Scanner',
    hint: 'Point camera at barcode',
    formats: ['ean13', 'ean8', 'code128', 'code39', 'upc_a', 'upc_e'],
  },
};

const MODE_BUTTONS = [
  { label: 'QR Code', value: 'qr' },
  { label: 'Barcode', value: 'barcode' },
] as const;

/**
 * A context listed here replaces the hint of the scan mode; "general" has no entry and falls back
 * to it.
 */
const CONTEXT_HINTS: Record<string, string> = {
  sales: 'Scan product to add to sales bucket',
  warehouse: 'Scan product for inventory management',
};

export function QRScannerScreen() {
  const { context = 'general', qrIdentifier } = useRouteParams('QRScanner') ?? {};
  const leave = useLeaveScreen();
  const isFocused = useIsFocused();
  const { permission, ask } = useCameraPermission({ askAtOnce: true });
  const [isBroken, setBroken] = useState(false);
  const scanner = useScanner(context, qrIdentifier);
  // Only a mostly downward drag is taken. With dx 20, a dy of 25 is refused because it must exceed
  // 30, while a dy of 40 passes. Taps and sideways moves stay with the controls. The single entry
  // here is the one whose handlers the viewfinder gets as handlers[0].
  const swipe = useSwipeDown(250, leave, [
    {
      distance: 120,
      speed: 0.8,
      takes: { onMoveShouldSetPanResponder: (_, { dx, dy }) => dy > 15 && dy > 1.5 * Math.abs(dx) },
    },
  ]);
  const mode = MODES[scanner.scanMode];

  // No permission value yet means that the request is still running; any other value than
  // "granted" offers to ask again.
  if (permission !== 'granted') {
    return (
      <NoticeScreen title={mode.title} onBack={leave}>
        {permission ? (
          <Notice
            symbol="📷"
            title="Camera Permission Required"
            message="Please grant camera access to scan QR codes"
            actionLabel="Grant Permission"
            onAction={() => void ask()}
          >
            <Button title="Go Back" variant="ghost" onPress={leave} />
          </Notice>
        ) : (
          <Loading label="Requesting camera permission..." />
        )}
      </NoticeScreen>
    );
  }

  // The camera is mounted only while the screen has focus, so it doesn't keep running behind
  // another screen. An error unmounts it, and "Retry" mounts a fresh one by clearing isBroken.
  // While paused it gets no onCode, so the picture stays live but codes are ignored until rearm.
  return (
    <Animated.View style={[styles.screen, swipe.moved]}>
      {isFocused && !isBroken && (
        <Camera
          style={StyleSheet.absoluteFill}
          formats={mode.formats}
          onCode={scanner.isPaused ? undefined : ({ text }) => scanner.handleBarCodeScanned(text)}
          onError={() => setBroken(true)}
        />
      )}
      <Viewfinder
        {...swipe.handlers[0]}
        title={mode.title}
        hint={isBroken ? 'The camera could not be started' : (CONTEXT_HINTS[context] ?? mode.hint)}
        onClose={leave}
        footer={<Segments options={MODE_BUTTONS} selected={scanner.scanMode} onSelect={scanner.chooseMode} />}
      >
        {scanner.isResolving && <ActivityIndicator color="#FFFFFF" />}
        {scanner.isPaused && <Button title="Tap to scan again" onPress={scanner.rearm} />}
        {isBroken && <Button title="Retry" onPress={() => setBroken(false)} />}
      </Viewfinder>
      {isFocused && scanner.result && (
        <ProductSheet product={scanner.result} context={context} onClose={scanner.closeSheet} />
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: '#000000' } });
