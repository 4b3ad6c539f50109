import { shiftIsoDate } from '@/app/company/tenantClock';

/** The periods of the finance screens begin at UTC dates, as the backend's figures do, and not at the company's. */
export const utcToday = () => new Date().toISOString().slice(0, 10);

export const utcDaysAgo = (days: number) => shiftIsoDate(utcToday(), -days);
