import { useEffect, useRef } from 'react';
import { useAppNavigation } from '../navigation/navigation';
import { useAppSelector } from '../store';

/** Calls back when a notice comes in while the screen is in front: it may tell of a change to what the screen shows. */
export function useNoticeArrival(onArrival: () => Promise<void>) {
  const navigation = useAppNavigation();
  const unread = useAppSelector((state) => state.notification.unreadCount);
  const known = useRef(unread);
  const latest = useRef(onArrival);
  latest.current = onArrival;
  useEffect(() => {
    const more = unread > known.current;
    known.current = unread;
    if (more && navigation.isFocused()) void latest.current();
  }, [unread, navigation]);
}
