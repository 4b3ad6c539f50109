import type { Page } from 'playwright-core';
import type { Coordinate } from '@/platform/location/position';

/** Allows the phone its position and carries it there; with null it finds none, as under a roof. */
export async function setPosition(page: Page, point: (Coordinate & { accuracy?: number }) | null) {
  await page.context().setGeolocation(point && { accuracy: 10, ...point });
  await page.context().grantPermissions(['geolocation']);
}

/** Refuses the position, and every other permission that was granted before. */
export async function refusePosition(page: Page) {
  await page.context().clearPermissions();
  await page.context().grantPermissions([]);
}
