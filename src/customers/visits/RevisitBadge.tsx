/*
 * Picks one of three badges from the visit facts: new, back today, or returning. A null or missing
 * isRevisit counts as new, and the day count is tested for 0 first because the last label treats 0
 * like null.
 */
import { Badge } from '@/ui/kit';

interface RevisitBadgeProps {
  isRevisit?: boolean | null;
  visitNumber?: number | null;
  daysSinceLastVisit?: number | null;
  compact?: boolean;
}

/** Whether a customer has been here before, and how long ago. */
export function RevisitBadge({
  isRevisit,
  visitNumber,
  daysSinceLastVisit: days,
  compact,
}: RevisitBadgeProps) {
  if (!isRevisit) return <Badge label="New" color="#047857" backgroundColor="#D1FAE5" />;
  if (days === 0)
    return (
      <Badge label={compact ? 'Back today' : 'Same-day revisit'} color="#B45309" backgroundColor="#FEF3C7" />
    );
  const visit = !compact && visitNumber && visitNumber > 1 ? `${ordinal(visitNumber)} · ` : '';
  return (
    <Badge
      label={`Returning · ${visit}${days ? `${days}d ago` : 'returning'}`}
      color="#1D4ED8"
      backgroundColor="#DBEAFE"
    />
  );
}

/**
 * The remainder by 100 comes first, so 112 gives 12 and "112th", while 22 gives "22nd". Digits 4
 * to 9 fall outside the array and 0 finds an empty string, so both end in "th".
 */
function ordinal(number: number) {
  const isTeen = number % 100 >= 11 && number % 100 <= 13;
  return `${number}${(!isTeen && ['', 'st', 'nd', 'rd'][number % 10]) || 'th'}`;
}
