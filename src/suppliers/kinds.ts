import type { IconName } from '@/ui/iconName';

/** A kind of supplier, address or document, as it is called and drawn. */
export interface Kind {
  value: string;
  label: string;
  icon: IconName;
  color: string;
}
