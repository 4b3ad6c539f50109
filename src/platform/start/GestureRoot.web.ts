import type { ComponentType } from 'react';
import { View, type ViewProps } from 'react-native';

/** In a browser each handler listens on its own element, so the start need not read the gesture library. */
export const GestureRoot: ComponentType<ViewProps> = View;
