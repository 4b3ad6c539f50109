import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import type { MainStackParams, RouteName } from './routes';

type AppNavigation = NavigationProp<MainStackParams>;

/** The way to the other screens, typed with the route table. */
export const useAppNavigation = () => useNavigation<AppNavigation>();

/** The params that this screen was opened with. */
export const useRouteParams = <Name extends RouteName>(_route: Name): MainStackParams[Name] =>
  useRoute<RouteProp<MainStackParams, Name>>().params as MainStackParams[Name];
