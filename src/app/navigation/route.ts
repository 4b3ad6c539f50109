import type { ComponentType } from 'react';

/**
 * One row of the route table. `screen` names the module's component and is asked when the route is first opened, so that
 * start-up does not grow with the number of screens.
 */
export interface Route<Params extends object | undefined = undefined> {
  screen: () => ComponentType;
  opens?: 'card' | 'modal' | 'fullScreenModal';
  params?: Params;
}

export const route = <Params extends object | undefined = undefined>(
  row: Omit<Route<Params>, 'params'>,
): Route<Params> => row;

export type ParamsOf<Routes> = {
  [Name in keyof Routes]: Routes[Name] extends Route<infer Params> ? Params : never;
};

/** The period that a list is opened for. */
export type PeriodParams = { from?: string; to?: string; periodLabel?: string } | undefined;
