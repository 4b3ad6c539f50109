// Runs commands side by side, keeps their output, and shows it only where one fails.
const { spawn } = require('node:child_process');
const { join } = require('node:path');
const { root } = require('./prepare');

const expoEnvironment = {
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  CI: '1',
};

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
const expo = (...args) => [bin('expo/bin/cli'), ...args];
const jest = (...args) => [bin('jest/bin/jest.js'), ...args];

const webBuild = (folder) =>
  step('web build', expo('export', '--platform', 'web', '--output-dir', folder), expoEnvironment);
const androidBundle = (folder) =>
  step(
    'Android production bundle',
    expo('export', '--platform', 'android', '--output-dir', folder),
    expoEnvironment,
  );

module.exports = { step, bin, expo, jest, expoEnvironment, webBuild, androidBundle };
