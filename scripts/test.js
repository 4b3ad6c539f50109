// npm test: everything that must hold before a change lands.
const { existsSync, readFileSync, rmSync } = require('node:fs');
const { join } = require('node:path');
const { prepare, localFolder } = require('./prepare');

async function main() {
  prepare();
  const { androidBundle, bin, jest, step, webBuild } = require('./steps');
  const results = localFolder('test-results');
  const report = (name) => join(results, `${name}.json`);
  for (const name of ['unit', 'journeys']) rmSync(report(name), { force: true });

  const outcomes = await Promise.all([
    webBuild(localFolder('web')),
    androidBundle(localFolder('android')),
    step('types', [bin('typescript/bin/tsc'), '--noEmit']),
    step('lint and format', [bin('@biomejs/biome/bin/biome'), 'ci', '--colors=off', '--max-diagnostics=30']),
  ]);
  const [webBuilt] = outcomes;
  const tests = (config, name) =>
    jest('--config', config, '--silent', '--json', `--outputFile=${report(name)}`);
  outcomes.push(await step('unit, service and screen tests', tests('jest.config.js', 'unit')));
  if (webBuilt)
    outcomes.push(await step('journeys in the browser', tests('journeys/jest.config.js', 'journeys')));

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

void main();
