/** A phone asks the open sheet by itself. */
export function useCloseAtBack(_isOpen: boolean, _onClose: () => void) {}
