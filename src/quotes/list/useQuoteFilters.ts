import { useState } from 'react';
import { formatRange, usePeriodFilter } from '@/ui/list/periodFilter';
import {
  type DayRange,
  daysOf,
  QUOTE_DATE_OPTIONS,
  type QuoteDateKey,
  type QuoteStatusKey,
} from './quoteFilters';

/** The list's filters. A date option replaces the period that the list was opened with, until it is cleared. */
export function useQuoteFilters() {
  const period = usePeriodFilter();
  const [status, setStatus] = useState<QuoteStatusKey>('all');
  const [dateKey, setDateKey] = useState<QuoteDateKey>('all');
  const [custom, setCustom] = useState<DayRange>({});

  const days: DayRange = dateKey === 'all' ? period : dateKey === 'custom' ? custom : daysOf(dateKey);
  const own = {
    active: dateKey !== 'all',
    label: QUOTE_DATE_OPTIONS.find(({ key }) => key === dateKey)?.label ?? '',
    rangeText: days.from && days.to ? formatRange(days.from, days.to) : '',
    clear: () => {
      setDateKey('all');
      setCustom({});
    },
  };
  return {
    status,
    setStatus,
    dateKey,
    setDateKey,
    custom,
    setCustom,
    from: days.from,
    to: days.to,
    /** What the banner over the list tells about the days in force. */
    banner: own.active ? own : period,
    isFiltered: status !== 'all' || own.active,
  };
}

export type QuoteFilters = ReturnType<typeof useQuoteFilters>;
