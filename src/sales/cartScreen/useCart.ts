import { useFocusEffect } from '@react-navigation/native';
import { onlineManager } from '@tanstack/react-query';
import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { hasCompanyAccess } from '@/app/backend/client';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { useSession } from '../sessions/SessionContext';
import { type Cart, createCart } from './cartStore';

/** The cart of the current session. Each session keeps a cart of its own, so that none ever shows another one's lines. */
export function useCart() {
  const navigation = useAppNavigation();
  const { isAuthenticated, user } = useAuth();
  const { sessionId, refreshSession } = useSession();
  const ready = isAuthenticated && !!user?.id && hasCompanyAccess();
  const [refreshing, setRefreshing] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the next employee gets new carts.
  const carts = useMemo(() => new Map<string | null, Cart>(), [user?.id]);
  const cartOf = (session: string | null) => {
    const cart = carts.get(session) ?? createCart(session);
    carts.set(session, cart);
    return cart;
  };
  const cart = cartOf(sessionId);
  const state = useSyncExternalStore(cart.subscribe, cart.get);
  const loose = cartOf(null);
  const hasLinesWithoutSession = useSyncExternalStore(loose.subscribe, loose.get).items.length > 0;

  useFocusEffect(
    useCallback(() => {
      if (ready) void refreshSession();
    }, [ready, refreshSession]),
  );
  useFocusEffect(
    useCallback(() => {
      if (!ready) return;
      void cart.load();
      if (loose !== cart) void loose.load();
    }, [ready, cart, loose]),
  );
  // As the query cache does it for all other reads: what has failed is read again once the network is back, and unsent changes are sent.
  // The session may be missing too. It is read only while the cart is in front: under an open scanner, a visit that the desk has sent
  // meanwhile would get another customer's goods.
  useEffect(
    () =>
      onlineManager.subscribe((isOnline) => {
        const failed = [...new Set([cart, loose])].filter((each) => each.get().status === 'failed');
        if (!isOnline || !failed.length) return;
        if (navigation.isFocused()) void refreshSession();
        for (const each of failed) void each.load();
      }),
    [cart, loose, refreshSession, navigation],
  );
  useNoticeArrival(refreshSession);

  const unread = state.status === 'failed' && !state.items.length;

  const refresh = async () => {
    setRefreshing(true);
    await cart.load();
    setRefreshing(false);
  };

  const loading = ready && state.status === 'loading';
  return { cart, state, hasLinesWithoutSession, unread, loading, refreshing, refresh };
}
