import { createNavigationContainerRef } from '@react-navigation/native';
import type { MainStackParams } from './routes';

/** For whoever opens a route from outside the screens, such as a tapped notice. */
export const navigationRef = createNavigationContainerRef<MainStackParams>();
