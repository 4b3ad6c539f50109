import type { RealtimeChannel } from '@supabase/supabase-js';
import { supabase } from '../backend/client';

/** A new row of the user's inbox, as far as its notice reads it. */
export interface NewInboxItem {
  id: string;
  type?: string | null;
  title?: string | null;
  description?: string | null;
  message?: string | null;
  entity_type?: string | null;
  entity_id?: string | null;
}

interface Listeners {
  added(item: NewInboxItem): void;
  changed(): void;
  connected(connected: boolean): void;
}

const AGAIN_AFTER = 5_000;

/** Follows the user's inbox until stopped. The client keeps trying to connect, also after the warning that it gives up. */
export function followInbox(userId: string, { added, changed, connected }: Listeners): () => void {
  const rows = { schema: 'public', table: 'inbox_items', filter: `user_id=eq.${userId}` };
  let failures = 0;
  // A channel can still report rows while it is being removed, and then of a user who has signed out.
  let following = true;
  let channel: RealtimeChannel;
  const follow = () => {
    channel = supabase
      .channel(`inbox_push_${userId}_${Date.now()}`)
      .on<NewInboxItem>('postgres_changes', { ...rows, event: 'INSERT' }, ({ new: item }) => {
        if (!following) return;
        console.log('🔔 [Realtime] New inbox item:', item);
        added(item);
      })
      .on('postgres_changes', { ...rows, event: 'UPDATE' }, () => following && changed())
      .subscribe((state, error) => {
        if (!following) return;
        connected(state === 'SUBSCRIBED');
        if (state === 'SUBSCRIBED') {
          failures = 0;
          console.log('🔔 [Realtime] Inbox subscription active');
        } else if (state === 'CLOSED') {
          // A hosted project ends a connection after a day. Only a new one is let in again.
          void supabase.realtime.disconnect();
          setTimeout(() => following && follow(), AGAIN_AFTER);
        } else {
          failures += 1;
          logFailure(failures, error?.message ?? state);
        }
      });
  };
  follow();
  return () => {
    following = false;
    void supabase.removeChannel(channel);
    connected(false);
  };
}

function logFailure(count: number, reason: string) {
  if (count <= 3) console.warn(`🔔 [Realtime] Inbox subscription failed (attempt ${count}/3):`, reason);
  if (count === 4)
    console.warn(
      '🔔 [Realtime] Inbox subscription giving up — falling back to polling. App continues to work. Possible DNS issue.',
    );
}
