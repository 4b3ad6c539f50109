import type { ComponentType } from 'react';
import { View, type ViewProps } from 'react-native';

/** In a browser each handler listens on its own element, so the start need not read the gesture library. */
export const GestureRoot: ComponentType<ViewProps> = View;

const layerOf = ({ target }: Event) => (target as Element).closest('dialog, [aria-modal]');

let first: Element | null = null;

/**
 * Whoever taps a slow page twice means what was there at first. A sheet that has just opened doesn't close again at the second
 * tap, and what comes to light behind an answered question, such as the next one, doesn't take it either.
 */
addEventListener(
  'click',
  (event) => {
    if (event.detail < 2) first = layerOf(event);
    else if (layerOf(event) !== first) event.stopImmediatePropagation();
  },
  true,
);
