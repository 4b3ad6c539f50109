import { createContext, type ReactNode, use } from 'react';
import { theme } from './theme';

interface Ink {
  text: string;
  hint: string;
  /** Links and icons. */
  accent: string;
  spinner: string;
  /** Fills a chip or the circle behind an icon. */
  veil: string;
}

/** Colours for texts and icons directly on a screen's dark green background, outside its white cards. */
export const onGround = {
  text: theme.colors.text.inverse,
  hint: '#C3D6CB',
  accent: '#86EFAC',
  spinner: theme.colors.text.inverse,
  warning: '#FCD34D',
  veil: 'rgba(255, 255, 255, 0.14)',
};

const onPaper: Ink = {
  text: theme.colors.text.primary,
  hint: theme.colors.text.secondary,
  accent: theme.colors.brand.primary,
  spinner: theme.colors.brand.primary,
  veil: theme.colors.brand.primarySoft,
};

const Surface = createContext<Ink>(onGround);

/** Wraps a white area, such as a sheet, so that components inside it choose dark colours. */
export const Paper = ({ children }: { children: ReactNode }) => <Surface value={onPaper}>{children}</Surface>;

/** Wraps a dark area, so that components inside it choose light colours, wherever it was opened from. */
export const Ground = ({ children }: { children: ReactNode }) => (
  <Surface value={onGround}>{children}</Surface>
);

/** The text and icon colours for the surrounding area, light or dark. For components that are used on both. */
export const useInk = () => use(Surface);
