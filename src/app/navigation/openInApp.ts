import { CommonActions, StackActions } from '@react-navigation/native';
import { navigationRef } from './navigationRef';
import type { RouteName } from './routes';

export type OpenRoute = (route: RouteName, params?: object) => void;

/**
 * Opens a route from outside the screens, such as from a tapped notice. A guided procedure above the app is closed first: otherwise the
 * navigator would open the whole app a second time above it.
 */
export const openInApp: OpenRoute = (screen, params) => {
  if (!navigationRef.isReady()) return;
  const open = () =>
    navigationRef.dispatch(CommonActions.navigate('MainApp', { screen, params }, { pop: true }));
  if (!navigationRef.getRootState()?.index) return open();
  // In two steps. A browser's history would take a single one for "back", and lose the screen beneath.
  const stop = navigationRef.addListener('state', () => {
    stop();
    setTimeout(open);
  });
  navigationRef.dispatch(StackActions.popTo('MainApp'));
};

export interface GuideParams {
  sopKey: string;
  subjectType: string;
  subjectId: string;
  subjectLabel?: string;
}

/** Opens a guided procedure, which stands above the whole app. */
export function openGuide(params: GuideParams) {
  if (navigationRef.isReady()) navigationRef.dispatch(CommonActions.navigate('CopilotSOPRunner', params));
}
