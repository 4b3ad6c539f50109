// Gets a fresh machine ready. Runs before any package is there, so it uses Node's own modules only.
const { spawnSync } = require('node:child_process');
const { createHash } = require('node:crypto');
const { existsSync, mkdirSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');

const root = join(__dirname, '..');
const local = join(root, '.local');

/** Ends with one plain sentence. */
function giveUp(message) {
  console.error(`\n${message}\n`);
  process.exit(1);
}

function prepare() {
  process.chdir(root);
  if (process.platform === 'win32')
    giveUp('On Windows, use WSL: run "wsl --install", then clone and start VORKA Mobile inside it.');
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19))
    giveUp(`VORKA Mobile needs Node.js 20.19 or later; this is ${process.version}.`);

  // With "production" from somebody's environment the tools would stay away and the tests fail.
  delete process.env.NODE_ENV;
  // A folder that was copied, or is shared with a container, can hold the packages of another kind of machine.
  const machine = process.platform + process.arch;
  const lock = createHash('sha256').update(readFileSync('package-lock.json')).update(machine).digest('hex');
  const stamp = join(root, 'node_modules', '.vorka-lock');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return;

  console.log('Installing packages (once, about a minute) …');
  const install = spawnSync('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
  });
  if (install.status !== 0)
    giveUp('The packages could not be installed. Check the network connection and try again.');
  writeFileSync(stamp, lock);
}

/** Where this checkout keeps what it makes: the backend's rows, logs, the built app. */
function localFolder(name) {
  const folder = join(local, name);
  mkdirSync(folder, { recursive: true });
  return folder;
}

module.exports = { prepare, giveUp, localFolder, root };
