/*
 * Shows the whole cart as one scrolling list, with the session parts as its header and the totals
 * as its footer. Cart state and sale actions come in from the screen; the list itself only tracks
 * its scroll position, to offer a shortcut down to the summary. A failed load is shown in one of
 * two ways: without lines it takes the place of the empty cart, and with lines it becomes a notice
 * above the totals, so the lines already read stay usable.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { Interrupted } from '@/ui/notices/Interrupted';
import { LoadFailed } from '@/ui/notices/Notice';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import type { ScrollEvent } from '@/ui/screen/useScrollHide';
import { theme } from '@/ui/theme';
import type { BucketItem } from '../cart/bucketItems';
import { useSession } from '../sessions/SessionContext';
import { CartLine } from './CartLine';
import { CartSummary } from './CartSummary';
import { EmptyCart } from './EmptyCart';
import { SessionStrip, SessionTabs } from './SessionStrip';
import type { useCart } from './useCart';
import type { useSaleActions } from './useSaleActions';

interface CartListProps {
  frame: ScreenFrame;
  cart: ReturnType<typeof useCart>;
  /**
   * Made from the same cart as the `cart` prop, so completing the sale acts on the lines shown
   * here.
   */
  sale: ReturnType<typeof useSaleActions>;
}

/** The cart's lines, with their session above and the totals below. */
export function CartList({ frame: { scrollProps, contentInset }, cart, sale }: CartListProps) {
  const floor = useAddButtonBottom();
  // Drafts are kept apart from the items, under the item's id; a line nobody has typed in has
  // none.
  const { items, drafts, totals, status, error } = cart.state;
  const list = useRef<FlatList<BucketItem>>(null);
  // A ref is enough, because the height is read only when the shortcut is pressed and must not
  // cause a render.
  const height = useRef(0);
  // Scrolling sets this again and again, but React redraws only when the value flips.
  const [summaryBelow, setSummaryBelow] = useState(false);
  // Pull-to-refresh, the footer and the shortcut all need at least one line.
  const filled = items.length > 0;

  // This handler replaces the one spread in from `scrollProps`, so it has to pass each event on or
  // the frame would no longer follow the scrolling.
  const onScroll = (event: ScrollEvent) => {
    scrollProps.onScroll(event);
    const { contentOffset, contentSize, layoutMeasurement } = event.nativeEvent;
    // What is left below the window decides: with content of 1500, a window of 700 and an offset
    // of 650, 150 remain and the shortcut shows; at an offset of 720 only 80 remain and it goes.
    setSummaryBelow(contentSize.height - layoutMeasurement.height - contentOffset.y > 100);
  };

  // `renderItem` is a new function on each render, which is what carries changed drafts to the
  // rows although `data` may be the same array; a stable function would need `extraData`. Header
  // and footer are passed as elements, because components defined inline would be mounted anew on
  // each render.
  return (
    <>
      <FlatList
        ref={list}
        {...scrollProps}
        onScroll={onScroll}
        onContentSizeChange={(_width, contentHeight) => {
          height.current = contentHeight;
          // No scroll offset is given here, so the number of lines stands in for it: three lines
          // bring the shortcut up, two take it away, and the next scroll event measures properly.
          setSummaryBelow(items.length > 2);
        }}
        data={items}
        keyExtractor={(item) => item.id}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }) => <CartLine item={item} draft={drafts[item.id]?.text} cart={cart.cart} />}
        {...(filled && { refreshing: cart.refreshing, onRefresh: () => void cart.refresh() })}
        contentContainerStyle={[
          styles.content,
          { paddingTop: contentInset.paddingTop + 16, paddingBottom: contentInset.paddingBottom + 8 },
        ]}
        ListHeaderComponent={<CartHead cart={cart} />}
        ListHeaderComponentStyle={styles.head}
        ListEmptyComponent={
          status === 'failed' ? (
            <LoadFailed title="Failed to load cart" error={error} onRetry={() => void cart.refresh()} />
          ) : (
            <EmptyCart />
          )
        }
        ListFooterComponent={
          filled ? (
            <>
              {status === 'failed' && (
                <View style={styles.interrupted}>
                  <Interrupted error={error} stale onRetry={() => void cart.refresh()} />
                </View>
              )}
              <CartSummary
                totals={totals}
                completing={sale.completing}
                onComplete={() => void sale.completeSale()}
              />
            </>
          ) : null
        }
      />
      {summaryBelow && filled && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Summary"
          // `scrollToEnd` stops above the padding under the summary, so the whole height is given.
          onPress={() => list.current?.scrollToOffset({ offset: height.current, animated: true })}
          style={({ pressed }) => [styles.toSummary, { bottom: floor }, pressed && styles.pressed]}
        >
          <Text style={styles.toSummaryText}>Summary</Text>
          <Ionicons name="chevron-down" size={16} color={theme.colors.text.inverse} />
        </Pressable>
      )}
    </>
  );
}

/**
 * An active session gets its strip, while lines without one get the customer button, so the two
 * never show together. The tabs are rendered in both cases and decide for themselves whether there
 * is anything to switch between.
 */
function CartHead({ cart }: Pick<CartListProps, 'cart'>) {
  const { isActive } = useSession();
  const { items } = cart.state;
  return (
    <>
      {isActive && <SessionStrip lineCount={items.length} />}
      <SessionTabs hasLinesWithoutSession={cart.hasLinesWithoutSession} />
      {!isActive && items.length > 0 && <SelectCustomer items={items} />}
    </>
  );
}

/** Lines without a session have no customer yet. */
function SelectCustomer({ items }: { items: BucketItem[] }) {
  // The ids are gathered at the moment of the press, so the customer screen receives the lines
  // then in the cart.
  const navigation = useAppNavigation();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="Select Customer"
      onPress={() => navigation.navigate('CustomerSelect', { lines: items.map(({ id }) => id) })}
      style={({ pressed }) => [styles.customer, pressed && styles.pressed]}
    >
      <Ionicons name="person-outline" size={18} color={theme.colors.brand.primary} />
      <Text style={styles.customerText}>Select Customer</Text>
      <Ionicons name="chevron-forward" size={18} color={theme.colors.text.muted} />
    </Pressable>
  );
}

/**
 * `flexGrow` lets the content fill the window even when the cart is empty. `toSummary` has no
 * `bottom` of its own, since that is worked out at render time.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingHorizontal: theme.spacing.md, gap: theme.spacing.sm },
  head: { gap: theme.spacing.sm },
  /** The notice brings its own margin. */
  interrupted: { margin: -theme.spacing.md, marginBottom: theme.spacing.sm - theme.spacing.md },
  customer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    minHeight: 48,
    paddingHorizontal: theme.spacing.md,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  customerText: { flex: 1, fontSize: theme.fontSize.base, color: theme.colors.text.secondary },
  /** On the left, where no line has a button. */
  toSummary: {
    position: 'absolute',
    left: theme.spacing.md,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
    height: 40,
    borderRadius: 20,
    backgroundColor: theme.colors.text.primary,
    ...theme.shadow.modal,
  },
  toSummaryText: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.inverse,
  },
  pressed: { opacity: 0.7 },
});
