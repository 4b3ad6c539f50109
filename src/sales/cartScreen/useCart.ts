import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { hasCompanyAccess } from '@/app/backend/client';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useNoticeArrival } from '@/app/notifications/useNoticeArrival';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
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
  useNoticeArrival(refreshSession);

  const unread = state.status === 'failed' && !state.items.length;
  useEffect(() => {
    if (unread && navigation.isFocused()) showAlert('Error', 'Failed to load cart');
  }, [unread, navigation]);

  const refresh = async () => {
    setRefreshing(true);
    await cart.load();
    setRefreshing(false);
  };

  const loading = ready && state.status === 'loading';
  return { cart, state, hasLinesWithoutSession, unread, loading, refreshing, refresh };
}
