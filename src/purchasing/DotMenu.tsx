import { Dot } from '@/ui/cards/Dot';
import { OptionMenu } from '@/ui/list/OptionMenu';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';

export interface DotFilter {
  key: string;
  label: string;
  dot: string;
}

interface DotMenuProps<Filter> extends MenuPlace {
  filters: readonly Filter[];
  selected: Filter;
  onSelect: (filter: Filter) => void;
}

export const DotMenu = <Filter extends DotFilter>({
  filters,
  selected,
  onSelect,
  ...menu
}: DotMenuProps<Filter>) => (
  <OptionMenu
    {...menu}
    options={filters.map(({ key, label, dot }) => ({ key, label, icon: <Dot color={dot} size={10} /> }))}
    selected={selected.key}
    onSelect={(key) => onSelect(filters.find((filter) => filter.key === key) ?? selected)}
  />
);
