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
  const { sessionId, refreshSession, refreshActiveSessions } = useSession();
  const ready = isAuthenticated && !!user?.id && hasCompanyAccess();
  const [refreshing, setRefreshing] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the next employee gets new carts.
  const carts = useMemo(() => new Map<string | null, Cart>(), [user?.id]);
  const cart = carts.get(sessionId) ?? createCart(sessionId);
  carts.set(sessionId, cart);
  const state = useSyncExternalStore(cart.subscribe, cart.get);

  useFocusEffect(
    useCallback(() => {
      if (ready) void refreshSession();
    }, [ready, refreshSession]),
  );
  useFocusEffect(
    useCallback(() => {
      if (ready) void cart.load();
    }, [ready, cart]),
  );
  // The front desk may have sent a customer. The one who is being served stays in front.
  useNoticeArrival(sessionId ? refreshActiveSessions : refreshSession);

  const unread = state.status === 'failed' && !state.items.length;
  useEffect(() => {
    if (unread && navigation.isFocused()) showAlert('Error', 'Failed to load cart');
  }, [unread, navigation]);

  const refresh = async () => {
    setRefreshing(true);
    await cart.load();
    setRefreshing(false);
  };

  return { cart, state, loading: ready && state.status === 'loading', refreshing, refresh };
}
