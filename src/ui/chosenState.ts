/**
 * Accessibility props for a button that is one of several to choose from. Phones read `aria-selected`; browsers only know that for tabs and
 * options, and read `aria-pressed` instead.
 */
export const chosenState = (chosen: boolean) => ({ 'aria-selected': chosen, 'aria-pressed': chosen });
