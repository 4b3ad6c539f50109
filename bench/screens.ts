/*
 * Times screens from the tap, both in the demo company and in one grown by `GROWN_BY` rows a
 * table, and prints one line for each screen. The companies are opened once; then, employee by
 * employee, two phones are opened, that employee's screens are measured one after another, and
 * both phones are closed. A screen's first visit on each phone runs in rounds and gives the frame,
 * requests and elements. Plain visits follow, in turns, and give the content times and their
 * ratio.
 */
import { closeApps } from '../journeys/support/app';
import { startCompanies } from './companies';
import { openPhone, type Phone } from './phone';
import type { Screen } from './screenList';
import type { Request, Visit } from './stopwatch';

const GROWN_BY = 10_000;
const MARKS = { ratio: 1.5, frame: 100 };
/** Visits in turns to each company. The quickest counts: whatever else the machine does can only add time. */
const VISITS = 6;
/** These take long enough for a frame more or less not to matter. */
const VISITS_READING_ALL = 2;

const COLUMNS = ['frame', 'demo', 'grown', 'ratio', 'rounds', 'requests', 'kB', 'elements'];
/**
 * Columns are 9 wide and right-aligned after a name of 19. `trimEnd` drops the two spaces where
 * there is no remark.
 */
const line = (name: string, cells: (string | number)[], remark = '') =>
  `${name.padEnd(19)}${cells.map((cell) => String(cell).padStart(9)).join('')}  ${remark}`.trimEnd();

/** Prints a line for each screen. `detailed` adds its requests in the grown company. */
export async function measureScreens(screens: Screen[], detailed: boolean) {
  const companies = await startCompanies();
  try {
    const settings = { demo: await companies.open('demo'), grown: await companies.open('grown', GROWN_BY) };
    console.log(
      `\nMilliseconds from the tap: to the frame at a first visit, while no answer comes for a second; to the content in the\n` +
        `demo company, and in one grown by ${GROWN_BY} rows a table. Rounds are demo/grown, the rest is of the grown one.\n`,
    );
    console.log(line('', COLUMNS));
    // Lines come out grouped by employee, in the order in which each first appears in the list,
    // not in the list's own order.
    for (const employee of new Set(screens.map((screen) => screen.employee))) {
      const [demo, grown] = await Promise.all([
        openPhone(employee, settings.demo),
        openPhone(employee, settings.grown),
      ]);
      for (const screen of screens.filter((screen) => screen.employee === employee))
        await measure(screen, demo, grown, detailed);
      await Promise.all([demo.close(), grown.close()]);
    }
  } finally {
    // Runs after a failed visit too, and closes the apps before the companies that they talk to.
    await closeApps();
    await companies.stop();
  }
}

async function measure(screen: Screen, demo: Phone, grown: Phone, detailed: boolean) {
  const first = {
    demo: await demo.visit(screen, { inRounds: true }),
    grown: await grown.visit(screen, { inRounds: true }),
  };
  const content = { demo: Infinity, grown: Infinity };
  const turns = [
    ['demo', demo],
    ['grown', grown],
  ] as const;
  // Every second turn is reversed (demo, grown, grown, demo, …), so neither company is always the
  // one to go first.
  for (let visit = 0; visit < (screen.readsAll ? VISITS_READING_ALL : VISITS); visit++)
    for (const [company, phone] of visit % 2 ? [...turns].reverse() : turns)
      content[company] = Math.min(content[company], (await phone.visit(screen)).content);

  const frame = Math.min(first.demo.frame, first.grown.frame);
  const ratio = content.grown / content.demo;
  const { requests, elements } = first.grown;
  const failed = [...first.demo.requests, ...requests].find((request) => request.failed);
  // With 300 ms in the demo and 480 ms in the grown company the ratio is 1.60 and gets a ✗. A
  // screen that reads all rows never gets that mark, only its remark.
  const remarks = [
    screen.readsAll && 'reads all rows',
    !screen.readsAll && ratio > MARKS.ratio && `✗ ratio over ${MARKS.ratio}`,
    frame > MARKS.frame && `✗ frame over ${MARKS.frame}`,
    failed && `✗ failed: ${nameOf(failed)}`,
  ];
  const cells = [
    ...[frame, content.demo, content.grown].map(Math.round),
    ratio.toFixed(2),
    `${roundsOf(first.demo)}/${roundsOf(first.grown)}`,
    requests.length,
    kilobytes(requests.reduce((sum, { bytes }) => sum + bytes, 0)),
    elements,
  ];
  console.log(line(screen.name, cells, remarks.filter(Boolean).join(', ')));
  if (!detailed) return;
  for (const request of requests) {
    const { round, ms, bytes } = request;
    console.log(`    round ${round}, ${Math.round(ms)} ms, ${kilobytes(bytes)} kB: ${nameOf(request)}`);
  }
}

const nameOf = ({ address }: Request) =>
  decodeURIComponent(address.replace(/^\w+:\/\/[^/]+\/(rest\/v1\/)?/, ''))
    .replace(/select=[^&]{40,}/, 'select=…')
    .slice(0, 240);
/**
 * The 0 stands for a visit without requests, where `Math.max` of nothing would be -Infinity.
 */
const roundsOf = ({ requests }: Visit) => Math.max(0, ...requests.map(({ round }) => round));
const kilobytes = (bytes: number) => Math.round(bytes / 1000);
