/*
 * Sends one push from the command line through the running backend. The arguments become a push,
 * the data folder tells where the server listens, and the answer says how many pages were reached.
 * Any failure ends in the handler at the bottom, with exit code 1.
 */
import { parseArgs } from 'node:util';
import { DataFolder } from '../postgres/dataFolder';
import { PUSH_PREFIX, type Push } from './pushService';

const USAGE =
  'npm run notify -- sara "New approval" "A discount waits for you" [--category approval_required] [--entity <id>] [--entity-type sales_session] [--data .local/backend]';

/** Sends a notification to an employee who is signed in to the local backend. */
async function main() {
  // An unknown option throws here, as parseArgs is strict unless told otherwise.
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: {
      category: { type: 'string' },
      entity: { type: 'string' },
      'entity-type': { type: 'string' },
      data: { type: 'string', default: '.local/backend' },
    },
  });
  const [to, title = 'New Notification', body = 'You have a new item in your inbox'] = positionals;
  if (!to) throw new Error(USAGE);
  const url = await new DataFolder(values.data).runningAt();
  if (!url) throw new Error('The backend is not running: start it with "npm start".');

  const { category, entity: entityId, 'entity-type': entityType } = values;
  const push: Push = { to, title, body, category, entityType, entityId };
  const response = await fetch(`${url}${PUSH_PREFIX}/send`, { method: 'POST', body: JSON.stringify(push) });
  // Read before the status is checked, since a refusal carries its reason in the body.
  const { email, reached, error } = await response.json();
  if (!response.ok) throw new Error(error);
  console.log(`Sent to ${email}; ${reached} open page(s) reached.`);
  if (!category) return;
  // Options that were not given are undefined, so JSON.stringify leaves them out.
  const notice = encodeURIComponent(JSON.stringify({ category, entityType, entityId }));
  console.log(`As if its tap had started the app: open the app's address with /?notice=${notice}`);
}

main().catch((error) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
