import type { Page } from 'playwright-core';
import type { Coordinate } from '@/platform/location/position';

/** Allows the phone its position and carries it there; with null it finds none, as under a roof. */
export async function setPosition(page: Page, point: (Coordinate & { accuracy?: number }) | null) {
  await page.context().setGeolocation(point && { accuracy: 10, ...point });
  await page.context().grantPermissions(['geolocation']);
}
