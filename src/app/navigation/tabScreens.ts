import type { ComponentType } from 'react';
import type { Route } from './route';
import { ROUTES } from './routes';

const home = () => require('@/home/HomeScreen').HomeScreen;
const screenOf = (row: Route<object | undefined>) => () => row.screen?.() ?? home();
const sales = screenOf(ROUTES.SalesBucket);

/** A tab definition names its screen; a name that is missing here shows the home screen. */
export const TAB_SCREENS: Readonly<Record<string, () => ComponentType>> = {
  HomeScreen: home,
  OperationsHubScreen: () => require('@/operations/queue/queueScreens').OperationsHubScreen,
  CrmScreen: () => require('@/crm/tab/CrmScreen').CrmScreen,
  SalesBucketScreen: sales,
  InboxScreen: screenOf(ROUTES.Inbox),
  ProfileScreen: screenOf(ROUTES.Profile),
  OperationsScreen: () => require('@/operations/queue/queueScreens').OperationsScreen,
  FinanceScreen: screenOf(ROUTES.FinanceHub),
  InventoryScreen: screenOf(ROUTES.InventoryHub),
  SessionsScreen: screenOf(ROUTES.Sessions),
  DashboardScreen: home,
  SalesScreen: sales,
};
