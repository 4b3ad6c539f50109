// npm test: everything that must hold before a change lands.
const { existsSync, readFileSync, readdirSync, rmSync } = require('node:fs');
const { join, relative } = require('node:path');
const { setTimeout: pause } = require('node:timers/promises');
const { prepare, localFolder, root } = require('./prepare');

async function main() {
  prepare();
  const { bin, build, jest, step } = require('./steps');
  const results = localFolder('test-results');
  const report = (name) => join(results, `${name}.json`);
  for (const name of ['unit', 'journeys']) rmSync(report(name), { force: true });
  // Of the phones, as they were when a journey failed.
  const pictures = localFolder('failures');
  for (const picture of readdirSync(pictures)) rmSync(join(pictures, picture));

  const outcomes = await Promise.all([
    build('web build', 'web', 'web'),
    build('Android production bundle', 'android', 'android'),
    step('types', [bin('typescript/bin/tsc'), '--noEmit']),
    step('lint and format', [bin('@biomejs/biome/bin/biome'), 'ci', '--colors=off', '--max-diagnostics=30']),
  ]);
  const [webBuilt] = outcomes;
  const test = async (title, config, name) => {
    await passMidnight();
    const options = ['--config', config, '--silent', '--json', `--outputFile=${report(name)}`];
    return step(title, jest(...options), {}, root, (output) => failuresIn(report(name)) || output);
  };
  outcomes.push(await test('unit, service and screen tests', 'jest.config.js', 'unit'));
  if (webBuilt) outcomes.push(await test('journeys in the browser', 'journeys/jest.config.js', 'journeys'));
  if (readdirSync(pictures).length)
    console.log(`What the phones showed as a journey failed: ${relative(root, pictures)}/`);

  const total = { passed: 0, failed: 0, skipped: 0 };
  for (const name of ['unit', 'journeys']) {
    if (!existsSync(report(name))) continue;
    const counted = JSON.parse(readFileSync(report(name), 'utf8'));
    total.passed += counted.numPassedTests;
    total.failed += counted.numFailedTests + counted.numRuntimeErrorTestSuites;
    total.skipped += counted.numPendingTests;
  }
  console.log(
    `\n${total.passed} passed, ${total.failed} failed${total.skipped ? `, ${total.skipped} skipped` : ''}`,
  );
  process.exit(outcomes.every(Boolean) && total.passed > 0 && total.failed === 0 ? 0 : 1);
}

const DAY = 24 * 60;

/** The demo company's rows belong to the day on which a run makes them, and in Dubai, where it is, another one may be about to begin. */
async function passMidnight() {
  const minutesLeft = DAY - ((Date.now() / 60_000 + 4 * 60) % DAY);
  if (minutesLeft > 10) return;
  console.log(`… ${Math.ceil(minutesLeft)} min  until midnight in the demo company's Dubai has passed`);
  await pause(minutesLeft * 60_000);
}

/** The failures alone, without all else that a run has to say. */
function failuresIn(report) {
  if (!existsSync(report)) return '';
  const failed = JSON.parse(readFileSync(report, 'utf8')).testResults.filter(
    ({ status }) => status === 'failed',
  );
  return failed.map(({ name, message }) => `${relative(root, name)}\n${message}`).join('\n');
}

void main();
