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

/** What stands directly on a screen's dark green, outside its cards. */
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

/** Stands around what is white, such as a sheet, so that a notice inside it is drawn dark. */
export const Paper = ({ children }: { children: ReactNode }) => <Surface value={onPaper}>{children}</Surface>;

/** Stands around what is dark, wherever that was opened from. */
export const Ground = ({ children }: { children: ReactNode }) => (
  <Surface value={onGround}>{children}</Surface>
);

/** The colours for a piece that can stand on either. */
export const useInk = () => use(Surface);
