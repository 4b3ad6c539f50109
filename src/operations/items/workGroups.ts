/*
 * Gathers a flat list of work items into groups that carry their own label, icon, colours and
 * totals. One pass over the list does it: the first item of a key creates the group, and each item
 * then adds to its totals.
 */
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { isUrgent } from '@/app/assistant/bands';
import type { IconName } from '@/ui/iconName';
import { keyInWords } from '@/ui/words';
import { sourceMeta } from './workItems';

const CAPABILITY_ICONS: Readonly<Record<string, IconName>> = {
  sales_discount: 'pricetag-outline',
  create_vendor_bill: 'receipt-outline',
};

export const GROUP_PALETTE = [
  { bg: '#ECFDF5', fg: '#0F766E' },
  { bg: '#FFF7ED', fg: '#C2410C' },
  { bg: '#EFF6FF', fg: '#1D4ED8' },
  { bg: '#F5F3FF', fg: '#6D28D9' },
  { bg: '#FDF2F8', fg: '#BE185D' },
  { bg: '#F0F9FF', fg: '#0369A1' },
] as const;

export interface WorkItemGroup {
  key: string;
  label: string;
  icon: IconName;
  bg: string;
  fg: string;
  items: WorkItem[];
  count: number;
  /**
   * Counts the urgent items, so it lies between 0 and `count`.
   */
  urgent: number;
  anyExecutable: boolean;
}

/** "create_vendor_bill" reads "Create Vendor Bill". */
const humanizeCapability = (capability: string) => keyInWords(capability);

/**
 * A capability without an icon of its own falls back to the icon of the item's source.
 */
export const groupIconOf = ({ capability, source }: WorkItem): IconName =>
  CAPABILITY_ICONS[capability ?? ''] ?? sourceMeta(source).icon;

/** Groups work items by capability, or by source where they have none. The groups follow the order of their first items. */
export function groupWorkItems(items: WorkItem[]): WorkItemGroup[] {
  const groups = new Map<string, WorkItemGroup>();
  for (const item of items) {
    const { capability, source } = item;
    // The prefixes keep a capability and a source of the same name in separate groups.
    const key = capability ? `cap:${capability}` : `src:${source}`;
    // Label, icon and colours are fixed by the first item. `groups.size` is the number of groups
    // made so far, so the first takes colour 0, and the seventh takes 6 % 6 = 0 and starts the
    // palette again.
    const group: WorkItemGroup = groups.get(key) ?? {
      key,
      label: capability ? humanizeCapability(capability) : sourceMeta(source).label,
      icon: groupIconOf(item),
      ...(GROUP_PALETTE[groups.size % GROUP_PALETTE.length] ?? GROUP_PALETTE[0]),
      items: [],
      count: 0,
      urgent: 0,
      anyExecutable: false,
    };
    group.items.push(item);
    group.count += 1;
    if (isUrgent(item)) group.urgent += 1;
    if (item.executable) group.anyExecutable = true;
    // Setting a key again keeps its place in a Map, so later items don't move their group.
    groups.set(key, group);
  }
  return [...groups.values()];
}
