/*
 * Holds the business models in a Redux slice, along with whether a read is under way and why the
 * last one failed. Dispatching `fetchBusinessModels` runs `readBusinessModels`, and the three
 * actions of that thunk move `loading`, `error` and `enabledModels`. The plain reducers set or
 * empty the lists without a read.
 */
import { createAsyncThunk, createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { readBusinessModels } from '../access/navigationReads';

interface BusinessModelState {
  enabledModels: unknown[];
  allModels: unknown[];
  loading: boolean;
  error: string | null;
}

const initialState: BusinessModelState = {
  enabledModels: [],
  allModels: [],
  loading: false,
  error: null,
};

export const fetchBusinessModels = createAsyncThunk('businessModel/fetch', readBusinessModels);

const businessModel = createSlice({
  name: 'businessModel',
  initialState,
  reducers: {
    setEnabledModels: (state, action: PayloadAction<unknown[]>) => {
      state.enabledModels = action.payload;
    },
    // Doesn't stop a read that is under way: when that succeeds, it fills `enabledModels` again.
    clearBusinessModels: (state) => {
      state.enabledModels = [];
      state.allModels = [];
      state.error = null;
    },
  },
  extraReducers: (builder) => {
    builder
      .addCase(fetchBusinessModels.pending, (state) => {
        state.loading = true;
        state.error = null;
      })
      .addCase(fetchBusinessModels.fulfilled, (state, action) => {
        state.loading = false;
        state.enabledModels = action.payload;
      })
      .addCase(fetchBusinessModels.rejected, (state, action) => {
        // The list stays as the last successful read left it.
        state.loading = false;
        state.error = action.error.message || 'Failed to fetch business models';
      });
  },
});

export const businessModelReducer = businessModel.reducer;
/** No screen uses them yet. */
export const { setEnabledModels, clearBusinessModels } = businessModel.actions;
