/*
 * Assembles the cart screen: it sets up the cart and the sale actions once, then shows a loading
 * notice, a refusal or the cart itself. The header's end-session button and the list share those
 * same objects, so they act on one cart.
 */
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Loading, Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useTabBar } from '@/ui/screen/TabBarContext';
import { counted, dotted } from '@/ui/words';
import { useSession } from '../sessions/SessionContext';
import { CartList } from './CartList';
import { QuickNavEdge } from './QuickNav';
import { useCart } from './useCart';
import { useSaleActions } from './useSaleActions';

/** The salesperson's cart: a tab, and a screen of its own for whoever comes from elsewhere. */
export function SalesBucketScreen() {
  const leave = useLeaveScreen();
  const access = useAccess();
  const session = useSession();
  // No tab bar context means the screen was opened on its own, and only then does it get a way
  // back.
  const inTabs = useTabBar() !== null;
  const cart = useCart();
  const sale = useSaleActions(cart.cart);
  const place = { tabScreen: inTabs, onBack: inTabs ? undefined : leave };

  const count = cart.state.items.length;
  // Loading takes over the screen only while there are no lines, so a refresh does not blank a
  // filled cart.
  const finding = cart.loading || (!session.isActive && session.isLoading);
  if (!count && finding) {
    return (
      <NoticeScreen {...place} title="Sales Cart" subtitle="Loading…">
        <Loading label="Loading cart..." />
      </NoticeScreen>
    );
  }
  // A refusal waits until the permissions are loaded; before that, `canView` is not asked.
  if (access.loaded && !access.canView('SalesBucket')) {
    return (
      <NoticeScreen {...place} title="Sales Cart">
        <Notice icon="lock-closed-outline" title="Sales is not enabled for your role." />
      </NoticeScreen>
    );
  }

  // An unread cart has a count of 0 that means nothing yet, so the number is left out until the
  // cart has been read.
  const titles = session.isActive
    ? {
        title: session.customerName || 'Customer Session',
        subtitle: dotted(session.sessionNumber || 'Session', !cart.unread && counted(count, 'item')),
      }
    : { title: 'Sales Cart', subtitle: cart.unread ? undefined : `${count} items in cart` };

  return (
    <QuickNavEdge>
      <FloatingScreen {...place} {...titles} actions={<CartActions onEndSession={sale.askToEndSession} />}>
        {(frame) => <CartList frame={frame} cart={cart} sale={sale} />}
      </FloatingScreen>
    </QuickNavEdge>
  );
}

function CartActions({ onEndSession }: { onEndSession: () => void }) {
  const navigation = useAppNavigation();
  // Ending is offered only while a session runs; the other two actions stay.
  const { isActive } = useSession();
  return (
    <>
      {isActive && <FloatingHeaderAction icon="exit-outline" label="End session" onPress={onEndSession} />}
      <FloatingHeaderAction
        icon="add"
        label="Add custom product"
        onPress={() => navigation.navigate('CustomProduct')}
      />
      <FloatingHeaderAction
        icon="scan-outline"
        label="Scan QR"
        onPress={() => navigation.navigate('QRScanner')}
      />
    </>
  );
}
