import type { ReactNode } from 'react';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';

/** A bottom sheet that scrolls. Only its close button and the back button close it, not a tap beside it. */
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
