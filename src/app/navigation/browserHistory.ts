import type { LinkingOptions } from '@react-navigation/native';

export const addressOf = (routeName = '') => `/${routeName}`;

/**
 * Gives the browser's back button the app's own history. An address names the screen for the reader only: a page always
 * starts at the beginning, since params don't travel in addresses.
 */
export const browserHistory: LinkingOptions<object> = {
  prefixes: [],
  getInitialURL: () => null,
  getStateFromPath: () => undefined,
  getPathFromState: (state) => {
    let route = state.routes[state.index ?? 0];
    while (route?.state) route = route.state.routes[route.state.index ?? 0] as typeof route;
    return addressOf(route?.name);
  },
};
