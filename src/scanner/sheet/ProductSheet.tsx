/*
 * Draws the bottom sheet for one scan result and ties its parts to shared state. The rights are
 * worked out once from the store and passed to the discount hook, the facts and the buttons, so
 * they agree on what is allowed. The discount lives here because the section that edits it and the
 * button that sells at it are siblings. Swiping the handle, or the content while it is scrolled to
 * the top, ends in the same close callback.
 */
import { useEffect, useMemo, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppSelector } from '@/app/store';
import type { QrScanResult } from '@/inventory/codes/resolveCode';
import { inventoryStyles } from '@/inventory/inventoryStyles';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { useSwipeDown } from '../useSwipeDown';
import { DiscountSection } from './DiscountSection';
import { Particulars, PriceCard, ProductHead } from './ProductFacts';
import { SheetActions } from './SheetActions';
import { sheetRights } from './sheetRights';
import { useDiscount } from './useDiscount';

function useSheetRights(context: string) {
  const row = useAppSelector((state) => state.navigationConfig.qrScanPermissions);
  const tabs = useAppSelector((state) => state.navigationConfig.config?.enabled_tabs);
  const mayViewCart = useAccess().canView('SalesBucket');
  // The fallback for missing tabs stays inside the memo: a new empty array among the dependencies
  // would make new rights on every render and run the logging effect each time.
  const rights = useMemo(
    () => sheetRights({ row, context, mayViewCart, enabledTabs: tabs ?? [] }),
    [row, context, mayViewCart, tabs],
  );
  useEffect(() => console.log('[QR_PERMS]', row, rights), [row, rights]);
  return rights;
}

interface ProductSheetProps {
  product: QrScanResult;
  context: string;
  onClose: () => void;
}

/** Shows the scanned product. The next scan opens a new sheet, without the discount that was typed on this one. */
export function ProductSheet({ product, context, onClose }: ProductSheetProps) {
  const rights = useSheetRights(context);
  const discount = useDiscount(product, rights);
  // A ref, because the swipe handlers are created once and must still read the latest scroll
  // offset; scrolling also causes no render this way.
  const scrolled = useRef(0);
  // The swipe settings are read on the first render and kept, whereas the latest onClose is used.
  // The handlers come back in the order of the array: handle first, content second.
  const {
    moved,
    handlers: [byHandle, byContent],
  } = useSwipeDown(300, onClose, [
    { distance: 80, speed: 0.5, takes: { onStartShouldSetPanResponder: () => true } },
    {
      distance: 100,
      speed: 0.5,
      takes: {
        // Asks in the capture phase, before the list inside can claim the touch. A move of 5
        // across and 12 down at the top starts the swipe; 20 across and 12 down doesn't, and
        // neither does any move while the list is scrolled to 40.
        onMoveShouldSetPanResponderCapture: (_, { dx, dy }) =>
          scrolled.current <= 0 && dy > 10 && dy > Math.abs(dx),
      },
    },
  ]);

  return (
    <BottomSheet firm onClose={onClose} style={[styles.sheet, moved]}>
      <View style={styles.handle} {...byHandle}>
        <Text selectable={false} style={inventoryStyles.small}>
          Swipe down to close
        </Text>
      </View>
      <View style={styles.body} {...byContent}>
        <ScrollView
          contentContainerStyle={inventoryStyles.cards}
          keyboardShouldPersistTaps="handled"
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => {
            scrolled.current = nativeEvent.contentOffset.y;
          }}
        >
          <ProductHead product={product} rights={rights} />
          <PriceCard product={product} rights={rights} />
          {rights.canApplyDiscount && <DiscountSection discount={discount} />}
          <Particulars product={product} rights={rights} />
        </ScrollView>
      </View>
      <SheetActions product={product} rights={rights} discount={discount} onClose={onClose} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sheet: { minHeight: '60%', maxHeight: '92%', gap: 0, padding: 0 },
  handle: { alignItems: 'center', paddingTop: 16, paddingBottom: 10 },
  body: { flexGrow: 1, flexShrink: 1 },
});
