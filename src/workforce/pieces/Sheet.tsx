import type { ReactNode } from 'react';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';

/** A sheet that scrolls, and that a stray tap beside it doesn't close. It is open for as long as it is drawn. */
export const Sheet = ({
  title,
  onClose,
  children,
}: {
  title: string;
  onClose: () => void;
  children: ReactNode;
}) => (
  <BottomSheet firm onClose={onClose}>
    <SheetHead title={title} onClose={onClose} />
    <SheetBody>{children}</SheetBody>
  </BottomSheet>
);
