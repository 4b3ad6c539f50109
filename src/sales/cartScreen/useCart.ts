import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { hasCompanyAccess } from '@/app/backend';
import { useAuth } from '@/app/useAuth';
import { useSession } from '@/sales/SessionContext';
import { showAlert } from '@/ui/alerts';
import { type Cart, createCart } from './cartStore';

/** The cart of the current session. Each session keeps a cart of its own, so that none ever shows another one's lines. */
export function useCart() {
  const { isAuthenticated, user } = useAuth();
  const { sessionId, refreshSession } = useSession();
  const ready = isAuthenticated && !!user?.id && hasCompanyAccess();
  const [refreshing, setRefreshing] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the next employee gets new carts.
  const carts = useMemo(() => new Map<string | null, Cart>(), [user?.id]);
  const cart = carts.get(sessionId) ?? createCart(sessionId);
  carts.set(sessionId, cart);
  const state = useSyncExternalStore(cart.subscribe, cart.get);

  const load = useCallback(async () => {
    const loaded = await cart.load();
    if (!loaded && cart.get().status === 'failed' && !cart.get().items.length) {
      showAlert('Error', 'Failed to load cart');
    }
  }, [cart]);

  useFocusEffect(
    useCallback(() => {
      if (ready) void refreshSession();
    }, [ready, refreshSession]),
  );
  useFocusEffect(
    useCallback(() => {
      if (ready) void load();
    }, [ready, load]),
  );

  const refresh = async () => {
    setRefreshing(true);
    await load();
    setRefreshing(false);
  };

  const latestLoad = useRef(load);
  latestLoad.current = load;
  /** Reads the cart that is current by the time of the call. */
  const reload = useCallback(() => void latestLoad.current(), []);

  return { cart, state, refreshing, refresh, reload };
}
