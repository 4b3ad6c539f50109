import type { ComponentType } from 'react';
import { View, type ViewProps } from 'react-native';

/** A browser makes room for the keyboard by itself. */
export const AboveKeyboard: ComponentType<ViewProps> = View;
