/** For a button that is one of several to choose from. A phone calls it selected; to a browser only tabs and options are. */
export const chosenState = (chosen: boolean) => ({ 'aria-selected': chosen, 'aria-pressed': chosen });
