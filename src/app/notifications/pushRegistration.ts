import { nowIso } from '@/app/backend/nowIso';
import { appVersion, isDevelopmentClient } from '@/platform/build';
import {
  canReceivePushes,
  deviceName,
  noticesAllowed,
  readPushToken,
} from '@/platform/notifications/notifications';
import { supabase } from '../backend/client';
import { messageOf } from '../backend/failures';
import { oneAtATime } from '../backend/oneAtATime';
import { abortAfter } from '../backend/requests';
import { setting } from '../settings';

const PLATFORM = 'android';

/** This phone's address for pushes, or null where it can't or may not have one. */
export async function getDevicePushToken({ ask = true } = {}): Promise<string | null> {
  if (isDevelopmentClient) {
    console.warn('🔔 [Notif] Push registration is skipped inside the development client');
    return null;
  }
  if (!canReceivePushes) {
    console.log('🔔 [Notif] Push notifications require a physical device');
    return null;
  }
  if (!(await noticesAllowed({ ask }))) {
    console.log('🔔 [Notif] Permission not granted for push notifications');
    return null;
  }
  const projectId = setting('pushProjectId');
  if (!projectId) {
    console.error('🔔 [Notif] The push project id is missing');
    return null;
  }
  const token = await readPushToken(projectId);
  console.log('🔔 [Notif] Push token obtained');
  return token;
}

const LIMIT = 15_000;
const next = oneAtATime();

/**
 * Sends the changes to `push_tokens` one after another. Otherwise the sign-out of the last user could arrive after the next user's
 * registration, and end it.
 */
function inTurn<T>(change: (signal: AbortSignal) => PromiseLike<T>): Promise<T> {
  return next(() => abortAfter(LIMIT, change));
}

/** Registers this phone for the user's pushes, and ends the registration of anybody who has used it before. */
export async function registerPushToken(userId: string, companyId: string, token: string): Promise<boolean> {
  const updated_at = nowIso();
  const row = {
    user_id: userId,
    company_id: companyId,
    expo_push_token: token,
    device_platform: PLATFORM,
    device_name: deviceName,
    app_version: appVersion || '0.0.0',
    is_active: true,
    updated_at,
  };
  try {
    const error = await inTurn(async (signal) => {
      const others = await supabase
        .from('push_tokens')
        .update({ is_active: false, updated_at })
        .eq('expo_push_token', token)
        .neq('user_id', userId)
        .abortSignal(signal);
      const own = await supabase
        .from('push_tokens')
        .upsert(row, { onConflict: 'user_id,device_platform' })
        .abortSignal(signal);
      return others.error ?? own.error;
    });
    if (error) console.error('🔔 [Notif] Failed to register push token:', error.message);
    else console.log('🔔 [Notif] Push token registered successfully');
    return !error;
  } catch (error) {
    console.error('🔔 [Notif] Error registering push token:', error);
    return false;
  }
}

/** Goes up with each call that registers or deactivates. A call that finds a later one when its token has been read gives up. */
let latest = 0;
let registered: string | null = null;

const FIRST_PAUSE = 1_000;
const LONGEST_PAUSE = 60_000;

/**
 * Registers this phone for as long as the user is signed in: whatever fails, the delivery service's token or the backend's row, is tried
 * again after a while.
 */
export async function registerForPushNotifications(
  userId: string,
  companyId: string,
): Promise<string | null> {
  latest += 1;
  const own = latest;
  for (let pause = FIRST_PAUSE; own === latest; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
    try {
      const token = await getDevicePushToken();
      if (!token || own !== latest) return null;
      registered = token;
      if (await registerPushToken(userId, companyId, token)) return token;
    } catch (error) {
      console.error('🔔 [Notif] Error getting push token:', error);
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  return null;
}

/**
 * Stops the user's pushes to this phone; those to another phone of the same user continue. After a refused sign-in the user may be unknown:
 * without a user id, it stops the pushes of whoever is registered here.
 */
export async function deactivatePushToken(userId?: string): Promise<void> {
  if (isDevelopmentClient) return;
  latest += 1;
  const own = latest;
  try {
    const token = registered ?? (await getDevicePushToken({ ask: false }));
    // The next user may have registered while the token was read.
    if (!token || (!userId && own !== latest)) return;
    const { error } = await inTurn((signal) =>
      supabase
        .from('push_tokens')
        .update({ is_active: false, updated_at: nowIso() })
        .match({ ...(userId && { user_id: userId }), device_platform: PLATFORM, expo_push_token: token })
        .abortSignal(signal),
    );
    if (error) throw new Error(messageOf(error));
    console.log('🔔 [Notif] Push token deactivated');
  } catch (error) {
    console.error('🔔 [Notif] Error deactivating push token:', error);
  }
}
