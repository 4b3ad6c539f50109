import { colors } from '@/ui/theme';

const { semantic } = colors;

/** The colours for a material or finish that raises the product's cost, and for one that lowers it. */
export const RAISES_COST = { color: semantic.warning, backgroundColor: semantic.warningSoft };
export const LOWERS_COST = { color: semantic.success, backgroundColor: semantic.successSoft };
