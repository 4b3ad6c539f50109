import { accountingRoutes } from '@/accounting/routes';
import { approvalsRoutes } from '@/approvals/routes';
import { crmRoutes } from '@/crm/routes';
import { customersRoutes } from '@/customers/routes';
import { deliveriesRoutes } from '@/deliveries/routes';
import { financeRoutes } from '@/finance/routes';
import { frontOfficeRoutes } from '@/frontoffice/routes';
import { homeRoutes } from '@/home/routes';
import { inventoryRoutes } from '@/inventory/routes';
import { operationsRoutes } from '@/operations/routes';
import { payablesRoutes } from '@/payables/routes';
import { productEditorRoutes } from '@/producteditor/routes';
import { purchasingRoutes } from '@/purchasing/routes';
import { quotesRoutes } from '@/quotes/routes';
import { salesRoutes } from '@/sales/routes';
import { scannerRoutes } from '@/scanner/routes';
import { suppliersRoutes } from '@/suppliers/routes';
import { workforceRoutes } from '@/workforce/routes';
import { type ParamsOf, route } from './route';

const shellRoutes = {
  MobileWorkspace: route({ screen: () => require('../account/MobileWorkspaceScreen').MobileWorkspaceScreen }),
  Profile: route({ screen: () => require('../account/ProfileScreen').ProfileScreen }),
  Settings: route({ screen: () => require('../account/SettingsScreen').SettingsScreen }),
  DeleteAccount: route({ screen: () => require('../account/DeleteAccountScreen').DeleteAccountScreen }),
};

/** Every route of the signed-in app beside the tabs. Each subsystem lists its own. */
export const ROUTES = {
  ...shellRoutes,
  ...approvalsRoutes,
  ...accountingRoutes,
  ...salesRoutes,
  ...quotesRoutes,
  ...frontOfficeRoutes,
  ...customersRoutes,
  ...inventoryRoutes,
  ...scannerRoutes,
  ...financeRoutes,
  ...operationsRoutes,
  ...deliveriesRoutes,
  ...homeRoutes,
  ...crmRoutes,
  ...purchasingRoutes,
  ...workforceRoutes,
  ...payablesRoutes,
  ...suppliersRoutes,
  ...productEditorRoutes,
};

export type MainStackParams = { MainTabs: { screen?: string } | undefined } & ParamsOf<typeof ROUTES>;
export type RouteName = keyof MainStackParams;

/** A route with the params that it takes, for a link that is chosen before it is followed. */
export type Target<Name extends RouteName = RouteName> = {
  [Each in Name]: undefined extends MainStackParams[Each]
    ? { route: Each; params?: MainStackParams[Each] }
    : { route: Each; params: MainStackParams[Each] };
}[Name];

/** The routes that open without params, as a tile opens them. */
export type PlainRoute = {
  [Name in RouteName]: undefined extends MainStackParams[Name] ? Name : never;
}[RouteName];
