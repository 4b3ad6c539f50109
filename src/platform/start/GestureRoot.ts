import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

/** Below it the gesture library's handlers get their touches. */
export const GestureRoot: ComponentType<ViewProps> = GestureHandlerRootView;
