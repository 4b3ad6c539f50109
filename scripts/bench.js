// npm run bench: what the start costs beside an empty screen, how many requests a write waits for, and every list and hub in a
// small and a large company.
// npm run bench -- start writes Orders Customers: only these, each screen with its requests.
const { spawnSync } = require('node:child_process');
const { join } = require('node:path');
const { prepare, root } = require('./prepare');

async function main(names) {
  prepare();
  const { build } = require('./steps');
  const builds = names.join() === 'writes' ? [] : [build('web build', 'web', 'web')];
  if (!names.length || names.includes('start'))
    builds.push(
      // With a source map, as a release is built: without one the bytecode carries the line numbers itself, a fifth more.
      build('Android release bundle', 'android', 'bench-android', { options: ['--source-maps'] }),
      build('web build of the empty screen', 'web', 'bench-empty', { cwd: join(root, 'bench/empty') }),
    );
  if ((await Promise.all(builds)).includes(false)) process.exit(1);
  const measured = spawnSync(process.execPath, ['--import', 'tsx', 'bench/main.ts', ...names], {
    cwd: root,
    stdio: 'inherit',
  });
  process.exit(measured.status ?? 1);
}

void main(process.argv.slice(2));
