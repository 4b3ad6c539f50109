/** Bright colours, for statuses, icons and large figures. */
export const AMBER = '#F59E0B';
export const BLUE = '#3B82F6';
export const GREEN = '#10B981';
export const GREY = '#6B7280';
export const PURPLE = '#8B5CF6';
export const RED = '#EF4444';

/** The same for small text on white, which would be hard to read in the bright ones. */
export const DEEP_AMBER = '#B45309';
export const DEEP_GREEN = '#064E3B';
export const DEEP_RED = '#DC2626';
export const SLATE = '#64748B';
export const TEAL = '#0F766E';
