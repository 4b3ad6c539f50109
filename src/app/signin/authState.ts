/*
 * Keeps in a Redux slice who is signed in, with which company, and how the last sync went.
 * `syncWithCognito` passes an identity to `syncAccount`, and the slice takes over the result or
 * the message of the failure. Since syncs can overlap, the slice notes the id of the one started
 * last and drops the answers of the others. `clearAuth` empties the account context outside the
 * store as well as the state, which also cuts off a sync that is still running.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { createAsyncThunk, createSlice, type Dispatch, type PayloadAction } from '@reduxjs/toolkit';
import { accountNumber } from '../backend/accountNumber';
import { isPassing, messageOf } from '../backend/failures';
import type { TenantRecord, UserRecord } from '../company/records';
import { AccountRefused, clearAccountContext, type SyncResult, syncAccount } from './accountSync';
import type { IdentityUser } from './identity';

interface AuthState {
  user: UserRecord | null;
  tenant: TenantRecord | null;
  isAuthenticated: boolean;
  isLoading: boolean;
  /** The message of the last failed sync. */
  error: string | null;
  needsCompanySetup: boolean;
  /** The latest sync: the answers of earlier ones are ignored. */
  sync: string | null;
  /** Goes up whenever an account is signed out; see `accountNumber.ts`. */
  account: number;
}

const initialState: AuthState = {
  user: null,
  tenant: null,
  isAuthenticated: false,
  isLoading: false,
  error: null,
  needsCompanySetup: false,
  sync: null,
  account: 0,
};

export const syncWithCognito = createAsyncThunk<
  SyncResult | null,
  IdentityUser | null,
  { rejectValue: string; rejectedMeta: { refused: boolean; passing: boolean } }
>('auth/syncWithCognito', async (identity, { rejectWithValue }) => {
  console.log('🔄 [SYNC] syncWithCognito called with:', identity?.sub ?? 'null');
  if (!identity) {
    console.log('🔄 [SYNC] User signed out, clearing context');
    clearAccountContext();
    return null;
  }
  try {
    return await syncAccount(identity);
  } catch (error) {
    console.error('❌ [SYNC] Error in syncWithCognito:', error);
    // The text travels as payload and the two flags as meta, because a plain rejected action would
    // carry a serialised error that has lost its class.
    return rejectWithValue(messageOf(error, 'Sync failed'), {
      refused: error instanceof AccountRefused,
      passing: isPassing(error),
    });
  }
});

const auth = createSlice({
  name: 'auth',
  initialState,
  reducers: {
    // `sync` becomes null along with the rest, so the id of a running request no longer matches.
    // The account number alone is carried in from outside.
    accountCleared: (_, { payload }: PayloadAction<number>) => ({ ...initialState, account: payload }),
    clearError: (state) => {
      state.error = null;
    },
    setNeedsCompanySetup: (state, action: PayloadAction<boolean>) => {
      state.needsCompanySetup = action.payload;
    },
  },
  extraReducers: (builder) => {
    builder
      .addCase(syncWithCognito.pending, (state, { meta }) => {
        // With A started and then B, `sync` holds B's id, and A's answer is dropped whichever
        // comes first. User and company stay until an answer arrives.
        state.sync = meta.requestId;
        state.isLoading = true;
        state.error = null;
      })
      .addCase(syncWithCognito.fulfilled, (state, { meta, payload }) => {
        if (state.sync !== meta.requestId) return;
        state.isLoading = false;
        state.user = payload?.user ?? null;
        state.tenant = payload?.tenant ?? null;
        state.needsCompanySetup = payload?.needsCompanySetup ?? false;
        state.isAuthenticated = payload !== null;
      })
      .addCase(syncWithCognito.rejected, (state, { meta, payload }) => {
        if (state.sync !== meta.requestId) return;
        state.isLoading = false;
        // User and company stay as they are, so a failed look-up signs nobody out.
        state.error = payload ?? 'Sync failed';
      });
  },
});

export const authReducer = auth.reducer;
/** No screen uses them yet. */
export const { clearError, setNeedsCompanySetup } = auth.actions;

export const clearAuth = () => (dispatch: Dispatch) => {
  clearAccountContext();
  // Not awaited, so slow or failing storage doesn't delay the cleared state.
  AsyncStorage.removeItem('authState').catch((error) =>
    console.warn('⚠️ Could not remove the stored auth state:', error),
  );
  dispatch(auth.actions.accountCleared(accountNumber()));
};
