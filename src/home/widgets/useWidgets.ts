/*
 * Holds the chosen period and reads the widgets for it. The stored choice is loaded once, on
 * mount, and switches the read on. A later choice changes the key within the question, so that
 * each period has its own answer, and is also written to storage.
 */
import { useEffect, useState } from 'react';
import { fetchMyWidgets } from '@/app/assistant/assistant';
import { objectsOf } from '@/app/backend/looseValues';
import { useRead } from '@/ui/read/useRead';
import {
  type BusinessPeriod,
  DEFAULT_PERIOD,
  loadBusinessPeriod,
  periodKey,
  saveBusinessPeriod,
} from './businessPeriod';
import type { BusinessWidget, BusinessWidgetSet } from './widgetFigures';

export const WIDGETS = ['me', 'widgets'];

/** The chosen period and its figures. Nothing is asked before the stored choice is known. */
export function useWidgets() {
  // Null means that the stored choice is still being loaded, which the default period alone could
  // not show.
  const [chosen, setChosen] = useState<BusinessPeriod | null>(null);
  useEffect(() => void loadBusinessPeriod().then(setChosen), []);
  const period = chosen ?? DEFAULT_PERIOD;
  const { data, failed } = useRead({
    question: [...WIDGETS, periodKey(period)],
    read: async () => (await fetchMyWidgets(period)) as BusinessWidgetSet,
    enabled: !!chosen,
    staleTime: 120_000,
    onAppReturn: true,
    retries: 2,
  });
  // After a failure the data is dropped, so figures read earlier do not stand beside the failed
  // flag.
  const answer = failed ? undefined : data;
  const choose = (next: BusinessPeriod) => {
    setChosen(next);
    void saveBusinessPeriod(next);
  };
  return { period, choose, answer, failed, widgets: objectsOf<BusinessWidget>(answer?.widgets) };
}
