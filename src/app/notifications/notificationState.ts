import { createAsyncThunk, createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { nowIso } from '@/app/backend/nowIso';
import { sameAccount } from '../backend/accountNumber';
import { messageOf } from '../backend/failures';
import { setBadgeCount, setupNotificationChannels } from './notices';
import { deactivatePushToken, registerForPushNotifications } from './pushRegistration';
import { fetchUnreadCount } from './unreadCount';

interface NotificationState {
  /** This phone's address for pushes. */
  pushToken: string | null;
  permissionGranted: boolean;
  unreadCount: number;
  isRegistering: boolean;
  /** New notices are told as they come. */
  isRealtimeConnected: boolean;
  lastFetchedAt: string | null;
  error: string | null;
}

const initialState: NotificationState = {
  pushToken: null,
  permissionGranted: false,
  unreadCount: 0,
  isRegistering: false,
  isRealtimeConnected: false,
  lastFetchedAt: null,
  error: null,
};

interface Recipient {
  userId: string;
  companyId: string;
}

interface Registration {
  token: string | null;
  permissionGranted: boolean;
}

/** Null when the user has signed out meanwhile: there is nobody to tell. */
type Refusal = { rejectValue: string | null };

export const initializePushNotifications = createAsyncThunk<Registration, Recipient, Refusal>(
  'notification/initializePush',
  async ({ userId, companyId }, { rejectWithValue }) => {
    const same = sameAccount();
    try {
      await setupNotificationChannels();
      const token = same() ? await registerForPushNotifications(userId, companyId) : null;
      return same() ? { token, permissionGranted: !!token } : rejectWithValue(null);
    } catch (error) {
      console.error('🔔 [Slice] Push init failed:', error);
      return rejectWithValue(same() ? messageOf(error, 'Push notification registration failed') : null);
    }
  },
);

/** After a failure the count stays as it was. */
export const refreshUnreadCount = createAsyncThunk<number, Recipient, Refusal>(
  'notification/refreshUnreadCount',
  async ({ userId, companyId }, { rejectWithValue }) => {
    const same = sameAccount();
    const count = await fetchUnreadCount(companyId, userId);
    if (same()) await setBadgeCount(count);
    return same() ? count : rejectWithValue(null);
  },
);

const deactivateNotifications = createAsyncThunk(
  'notification/deactivate',
  async ({ userId }: Pick<Recipient, 'userId'>) => {
    await deactivatePushToken(userId);
    await setBadgeCount(0);
  },
);

const notification = createSlice({
  name: 'notification',
  initialState,
  reducers: {
    setUnreadCount: (state, { payload }: PayloadAction<number>) => {
      state.unreadCount = payload;
    },
    incrementUnreadCount: (state) => {
      state.unreadCount += 1;
    },
    decrementUnreadCount: (state) => {
      state.unreadCount = Math.max(0, state.unreadCount - 1);
    },
    setRealtimeConnected: (state, { payload }: PayloadAction<boolean>) => {
      state.isRealtimeConnected = payload;
    },
    clearNotificationState: () => initialState,
  },
  extraReducers: (builder) => {
    builder
      .addCase(initializePushNotifications.pending, (state) => {
        state.isRegistering = true;
        state.error = null;
      })
      .addCase(initializePushNotifications.fulfilled, (state, { payload }) => {
        state.isRegistering = false;
        state.pushToken = payload.token;
        state.permissionGranted = payload.permissionGranted;
      })
      .addCase(initializePushNotifications.rejected, (state, { payload }) => {
        if (!payload) return;
        state.isRegistering = false;
        state.error = payload;
      })
      .addCase(refreshUnreadCount.fulfilled, (state, { payload }) => {
        state.unreadCount = payload;
        state.lastFetchedAt = nowIso();
      })
      .addCase(deactivateNotifications.fulfilled, (state) => {
        state.pushToken = null;
        state.unreadCount = 0;
        state.isRealtimeConnected = false;
      });
  },
});

export const notificationReducer = notification.reducer;
export const {
  setUnreadCount,
  incrementUnreadCount,
  decrementUnreadCount,
  setRealtimeConnected,
  clearNotificationState,
} = notification.actions;
