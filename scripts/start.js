// npm start: the demo company's backend and the app, ready to sign in. Options:
//   --fresh   begin again with the demo company's first rows
//   --phone   also reachable for phones in this network
// VORKA_APP_PORT and VORKA_BACKEND_PORT choose other ports.
const { spawn } = require('node:child_process');
const { createServer } = require('node:net');
const { networkInterfaces } = require('node:os');
const { giveUp, prepare, root } = require('./prepare');

const BACKEND_PORT = process.env.VORKA_BACKEND_PORT || '54321';
const APP_PORT = process.env.VORKA_APP_PORT || '8081';
const fresh = process.argv.includes('--fresh');
const phone = process.argv.includes('--phone');

const children = [];
let stopping = false;

function stop(code) {
  if (stopping) return;
  stopping = true;
  for (const child of children) child.kill('SIGTERM');
  process.exitCode = code;
}

function run(args, options) {
  const child = spawn(process.execPath, args, { cwd: root, ...options });
  children.push(child);
  return child;
}

function addressInNetwork() {
  const found = Object.values(networkInterfaces())
    .flat()
    .find((address) => address?.family === 'IPv4' && !address.internal);
  return found?.address ?? giveUp('This machine is in no network that a phone could reach.');
}

/** The dev server would move to another port by itself, or ask, after we have named this one. */
function requireAppPort() {
  return new Promise((resolve) => {
    const probe = createServer().once('error', () =>
      giveUp(
        `Port ${APP_PORT} is taken. Choose another one: VORKA_APP_PORT=${Number(APP_PORT) + 1} npm start`,
      ),
    );
    probe.listen(Number(APP_PORT), 'localhost', () => probe.close(resolve));
  });
}

/** Answers the backend's address. One that is already running on these rows keeps the port that it has. */
function startBackend(host) {
  return new Promise((resolve) => {
    const options = [
      '--port',
      BACKEND_PORT,
      ...(phone ? ['--host', host] : []),
      ...(fresh ? ['--fresh'] : []),
    ];
    const backend = run(['--import', 'tsx', 'backend/server/main.ts', ...options], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    // It also ends, and well, when it finds one running.
    backend.on('exit', (code) => code === 0 || stop(code ?? 1));
    backend.stdout.on('data', (chunk) => {
      process.stdout.write(chunk);
      const [, url] = /Backend ready at (http:\/\/[\w.]+:\d+)/.exec(chunk) ?? [];
      if (url) resolve(url);
    });
  });
}

async function main() {
  prepare();
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => stop(0));
  const host = phone ? addressInNetwork() : '127.0.0.1';
  await requireAppPort();
  const backendUrl = await startBackend(host);

  require('tsx/cjs');
  const { clientSettings } = require('../backend/server/app/clientSettings');
  const { buildEnvironment } = require('../backend/server/app/buildEnvironment');
  const env = { ...process.env, ...buildEnvironment(clientSettings(backendUrl)) };
  console.log(
    `\nThe app: http://localhost:${APP_PORT}   sign in as sara@oasis.example, password Showroom1!\n`,
  );
  run([require.resolve('expo/bin/cli'), 'start', phone ? '--lan' : '--localhost', '--port', APP_PORT], {
    stdio: 'inherit',
    // The QR code is for Expo Go, which can't run this app, and it would push the sign-in line off the screen.
    env: { ...env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', EXPO_NO_QR_CODE: '1' },
  }).on('exit', (code) => stop(code ?? 0));
}

void main();
