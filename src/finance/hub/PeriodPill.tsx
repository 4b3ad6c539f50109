/*
 * Shows the current period on a pill and, when pressed, opens a sheet of all the periods and hands
 * the chosen key to the parent, which owns the state.
 */
import Feather from '@expo/vector-icons/Feather';
import { choose } from '@/ui/asking/ChoiceSheet';
import { FilterPill } from '@/ui/list/FilterPill';
import { theme } from '@/ui/theme';
import { FINANCE_PERIOD_OPTIONS, type FinancePeriod, financePeriodLabel } from './periods';

const { brand, text } = theme.colors;

/** Names the period of the cash flow, and asks for another. */
export function PeriodPill({
  period,
  onChoose,
}: {
  period: FinancePeriod;
  onChoose: (period: FinancePeriod) => void;
}) {
  // The current period gets the darker icon as well as being passed as `selected`. If the sheet
  // ends without a value, `onChoose` is not called and the period stays.
  const ask = async () => {
    const options = FINANCE_PERIOD_OPTIONS.map(({ key, label }) => ({
      label,
      value: key,
      icon: <Feather name="calendar" size={18} color={key === period ? brand.primaryDark : text.secondary} />,
    }));
    const chosen = await choose({ title: 'Cash Flow Period', options, selected: period });
    if (chosen) onChoose(chosen);
  };
  return <FilterPill active icon="calendar" text={financePeriodLabel(period)} onPress={ask} />;
}
