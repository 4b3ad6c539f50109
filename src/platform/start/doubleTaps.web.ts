const layerOf = ({ target }: Event) => (target as Element).closest('dialog, [aria-modal]');

/**
 * Drops the second click of a double tap when a sheet or dialog has opened or closed since the first: it was meant for what stood
 * there before, and would close the new sheet or answer the next question.
 */
export function keepDoubleTapsTogether() {
  let first: Element | null = null;
  addEventListener(
    'click',
    (event) => {
      if (event.detail < 2) first = layerOf(event);
      else if (layerOf(event) !== first) event.stopImmediatePropagation();
    },
    true,
  );
}
