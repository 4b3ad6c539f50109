import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

export interface NotificationState {
  unreadCount: number;
  pushToken: string | null;
  permissionGranted: boolean;
  isRegistering: boolean;
  isRealtimeConnected: boolean;
  lastFetchedAt: string | null;
  error: string | null;
}

const initialState: NotificationState = {
  unreadCount: 0,
  pushToken: null,
  permissionGranted: false,
  isRegistering: false,
  isRealtimeConnected: false,
  lastFetchedAt: null,
  error: null,
};

const notification = createSlice({
  name: 'notification',
  initialState,
  reducers: {
    setUnreadCount: (state, action: PayloadAction<number>) => {
      state.unreadCount = action.payload;
    },
    clearNotifications: () => initialState,
  },
});

export const notificationReducer = notification.reducer;
export const { setUnreadCount, clearNotifications } = notification.actions;
