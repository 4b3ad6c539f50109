import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';

/** The gesture library's handlers work only inside this view. */
export const GestureRoot: ComponentType<ViewProps> = GestureHandlerRootView;
