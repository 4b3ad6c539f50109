import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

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
