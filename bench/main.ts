import { cpus, loadavg } from 'node:os';
import { SCREENS } from './screenList';
import { measureScreens } from './screens';
import { measureStart } from './startup';
import { measureWrites } from './writes';

/** Measures what scripts/bench.js has built: everything, or the named screens, "start" and "writes". */
async function main(names: string[]) {
  const known = ['start', 'writes', ...SCREENS.map(({ name }) => name)];
  const unknown = names.filter((name) => !known.includes(name));
  if (unknown.length)
    throw new Error(`Not measured: ${unknown.join(', ')}. Choose from ${known.join(', ')}.`);
  const isWanted = (name: string) => !names.length || names.includes(name);

  if (isWanted('start')) await measureStart();
  if (isWanted('writes')) await measureWrites();
  const screens = SCREENS.filter(({ name }) => isWanted(name));
  if (screens.length) await measureScreens(screens, names.length > 0);
  const [, load] = loadavg();
  console.log(`\nLoad of the last five minutes: ${load?.toFixed(1)} on ${cpus().length} cores.`);
}

main(process.argv.slice(2)).catch((error) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
