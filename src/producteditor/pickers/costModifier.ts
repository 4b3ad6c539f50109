import { colors } from '@/ui/theme';

const { semantic } = colors;

/** The colours of a cost modifier above 1, and below. */
export const DEARER = { color: semantic.warning, backgroundColor: semantic.warningSoft };
export const CHEAPER = { color: semantic.success, backgroundColor: semantic.successSoft };
