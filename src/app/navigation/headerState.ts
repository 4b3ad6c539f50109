import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

/** A date range in the store's `header` section. No screen sets or reads it so far. */
const header = createSlice({
  name: 'header',
  initialState: { dateRange: null as unknown },
  reducers: {
    setDateRange: (state, action: PayloadAction<unknown>) => {
      state.dateRange = action.payload;
    },
    clearDateRange: (state) => {
      state.dateRange = null;
    },
  },
});

export const headerReducer = header.reducer;
export const { setDateRange, clearDateRange } = header.actions;
