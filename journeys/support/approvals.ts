import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { openRoute } from './routes';

/** Finds a request in the open inbox and shows it with all its levels. Its line there opens the work item instead. */
export async function openRequest(page: Page, title: string) {
  await page.getByRole('button', { name: title, exact: true }).first().waitFor();
  const [request] = await sql<{ id: string }>(
    `select id from approval_instances where summary ->> 'title' = $1`,
    [title],
  );
  await openRoute(page, 'ApprovalDetail', { instanceId: request?.id ?? '' });
}
