// npm run bench: what the start of the app costs, as a ratio to an empty screen on the same libraries.
const { spawnSync } = require('node:child_process');
const { join } = require('node:path');
const { localFolder, prepare, root } = require('./prepare');

async function main() {
  prepare();
  const { expo, expoEnvironment, step, webBuild } = require('./steps');
  const [app, empty] = [localFolder('web'), localFolder('bench-empty')];
  const built =
    (await webBuild(app)) &&
    (await step(
      'web build of the empty screen',
      expo('export', '--platform', 'web', '--output-dir', empty),
      expoEnvironment,
      join(root, 'bench/empty'),
    ));
  if (!built) process.exit(1);
  const measured = spawnSync(process.execPath, ['--import', 'tsx', 'bench/startup.ts', app, empty], {
    cwd: root,
    stdio: 'inherit',
  });
  process.exit(measured.status ?? 1);
}

void main();
