import type { ComponentType } from 'react';
import { ROUTES } from './routes';

const home = () => require('@/home/HomeScreen').HomeScreen;
const sales = ROUTES.SalesBucket.screen;

/** A tab definition names its screen; a name that is missing here shows the home screen. */
export const TAB_SCREENS: Readonly<Record<string, () => ComponentType>> = {
  HomeScreen: home,
  OperationsHubScreen: () => require('@/operations/queue/queueScreens').OperationsHubScreen,
  CrmScreen: () => require('@/crm/tab/CrmScreen').CrmScreen,
  SalesBucketScreen: sales,
  InboxScreen: ROUTES.Inbox.screen,
  ProfileScreen: ROUTES.Profile.screen,
  OperationsScreen: () => require('@/operations/queue/queueScreens').OperationsScreen,
  FinanceScreen: ROUTES.FinanceHub.screen,
  InventoryScreen: ROUTES.InventoryHub.screen,
  SessionsScreen: ROUTES.Sessions.screen,
  DashboardScreen: home,
  SalesScreen: sales,
};
