import { configureStore } from '@reduxjs/toolkit';
import { useDispatch, useSelector } from 'react-redux';
import { navigationConfigReducer } from './access/navigationState';
import { businessModelReducer } from './company/businessModelState';
import { headerReducer } from './navigation/headerState';
import { notificationReducer } from './notifications/notificationState';
import { authReducer } from './signin/authState';

export const store = configureStore({
  reducer: {
    auth: authReducer,
    header: headerReducer,
    businessModel: businessModelReducer,
    navigationConfig: navigationConfigReducer,
    notification: notificationReducer,
  },
  middleware: (defaults) =>
    defaults({
      serializableCheck: {
        ignoredActionPaths: ['payload.createdAt', 'payload.updatedAt', 'meta.arg'],
        ignoredPaths: ['auth.user.createdAt', 'auth.user.updatedAt'],
      },
    }),
});

type RootState = ReturnType<typeof store.getState>;
type AppDispatch = typeof store.dispatch;

export const useAppSelector = useSelector.withTypes<RootState>();
export const useAppDispatch = useDispatch.withTypes<AppDispatch>();
