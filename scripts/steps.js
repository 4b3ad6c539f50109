// Runs commands side by side, keeps their output, and shows it only where one fails.
const { spawn } = require('node:child_process');
const { join } = require('node:path');
const { localFolder, root } = require('./prepare');

const lastWords = (output) => output.slice(-12_000);

/** Answers whether the command succeeded. Of one that failed, `explain` picks what is shown. */
function step(name, args, env = {}, cwd = root, explain = lastWords) {
  const started = Date.now();
  return new Promise((resolve) => {
    const output = [];
    const child = spawn(process.execPath, args, { cwd, env: { ...process.env, ...env } });
    child.stdout.on('data', (chunk) => output.push(chunk));
    child.stderr.on('data', (chunk) => output.push(chunk));
    child.on('close', (code) => {
      const seconds = ((Date.now() - started) / 1000).toFixed(0).padStart(4);
      console.log(`${code === 0 ? '✓' : '✗'} ${seconds} s  ${name}`);
      if (code !== 0) console.log(explain(Buffer.concat(output).toString()));
      resolve(code === 0);
    });
  });
}

const bin = (path) => join(root, 'node_modules', path);
const jest = (...args) => [bin('jest/bin/jest.js'), ...args];

/** Builds the app, or another one in `cwd`, into a folder of `.local`. */
const build = (name, platform, folder, { options = [], cwd } = {}) =>
  step(
    name,
    [bin('expo/bin/cli'), 'export', '--platform', platform, '--output-dir', localFolder(folder), ...options],
    { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' },
    cwd,
  );

module.exports = { step, bin, jest, build };
