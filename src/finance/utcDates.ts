/*
 * Gives the ISO date that many days before today in UTC.
 */
import { shiftIsoDate, utcToday } from '@/app/company/tenantClock';

export const utcDaysAgo = (days: number) => shiftIsoDate(utcToday(), -days);
