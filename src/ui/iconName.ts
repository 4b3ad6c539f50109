/*
 * Derives the icon names from the icon components' own props, so a misspelt name fails type
 * checking.
 */
import type Feather from '@expo/vector-icons/Feather';
import type Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';

export type IconName = ComponentProps<typeof Ionicons>['name'];
export type FeatherName = ComponentProps<typeof Feather>['name'];
