/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { assignDriverToDeliveries } from '@/deliveries/dispatch/dispatch';
import { markDeliveryFailed, startDelivery } from '@/deliveries/notes/noteChanges';
import { writeDeliveredQuantity } from '@/deliveries/notes/noteLines';
import { processCodSettlement } from '@/deliveries/settlement/settle';
import { press, testPresses } from './everyPress';

const OASIS = demoId('company:oasis');
const [BILAL, IMRAN, YUSUF] = [demoId('user:bilal'), demoId('user:imran'), demoId('user:yusuf')];
/**
 * Mapping gives a plain array of strings. The cast states its length, so that each of the four
 * names is a string for the compiler.
 */
const [UNDER_WAY, LOADED, WAITING, FURTHER] = [1, 2, 8, 9].map((stop) => demoId(`delivery:${stop}`)) as [
  string,
  string,
  string,
  string,
];
/**
 * A fixed id lets the insert further down run before each press and still leave one line.
 */
const LINE = demoId('delivery line');

/** Brings the two notes that wait back into the state in which they are pressed. */
const restoreBoth = (state: string) => () =>
  sql(`update delivery_notes set ${state} where id in ($1, $2)`, [WAITING, FURTHER]);
/**
 * Without a driver and back at 'ready', both notes can be assigned again. It serves as the state
 * before the press and as what a colleague does to undo it.
 */
const unassign = restoreBoth(`driver_id = null, status = 'ready'`);
/**
 * Each note gets 100 collected and not yet settled, which is the amount per note that the
 * settlement below counts on.
 */
const collect = restoreBoth(
  `driver_id = '${BILAL}', cod_collected = true, cod_collected_amount = 100, cod_settled = false`,
);

/**
 * The amount follows from the notes chosen: two of them make 200, one makes 100. Change the 100
 * here and in the state above together.
 */
const hand = (reference: string, ...collectionIds: string[]) =>
  processCodSettlement({
    companyId: OASIS,
    driverId: BILAL,
    settledBy: YUSUF,
    collectionIds,
    amount: 100 * collectionIds.length,
    referenceNumber: reference,
    notes: null,
  });

testPresses(OASIS, [BILAL, IMRAN], {
  'start a delivery': press({
    row: ['delivery_notes', LOADED],
    one: [null, { status: 'in_transit', started_by: BILAL }],
    other: null,
    // No state has to be prepared, as the note is pressed as the demo data holds it and gets its
    // former values back afterwards.
    press: () => startDelivery({ deliveryId: LOADED, driverId: BILAL, companyId: OASIS }),
  }),
  'report a failure': press<string>({
    row: ['delivery_notes', UNDER_WAY],
    one: ['Damaged', { status: 'failed', failure_reason: 'Damaged' }],
    other: ['Nobody there', { status: 'failed', failure_reason: 'Nobody there' }],
    press: (reason) => markDeliveryFailed(UNDER_WAY, OASIS, BILAL, reason),
  }),
  'mark what was handed over': press<number>({
    row: ['delivery_note_items', LINE],
    one: [1, { delivered_quantity: 1 }],
    other: [0, { delivered_quantity: 0 }],
    // The note is handed over as an object with its status, while the row that shows the result is
    // the line.
    press: (quantity) => writeDeliveredQuantity({ id: UNDER_WAY, status: 'in_transit' }, LINE, quantity),
    // This runs before the former state is read, so the line exists by then and is put back rather
    // than deleted. Later runs meet the same id and insert nothing.
    before: () =>
      sql(
        `insert into delivery_note_items (id, delivery_note_id, description, ordered_quantity) values ($1, $2, 'Chair', 2)
         on conflict do nothing`,
        [LINE, UNDER_WAY],
      ),
  }),
  'assign a driver': press<string>({
    row: ['delivery_notes', WAITING],
    one: [BILAL, { driver_id: BILAL, status: 'assigned' }],
    other: [IMRAN, { driver_id: IMRAN, status: 'assigned' }],
    // The note that is watched comes second in the list, so a press that got no further than the
    // first would be noticed. Both need their state back before each test, because the general
    // clean-up restores the watched row alone.
    press: (driverId) => assignDriverToDeliveries([FURTHER, WAITING], driverId, [null, null]),
    before: unassign,
    undo: unassign,
  }),
  "settle a driver's cash": press<string[]>({
    row: ['delivery_notes', WAITING],
    one: [[WAITING, FURTHER], { cod_settled: true, cod_settlement_reference: 'CASH-1' }],
    other: [[WAITING], 'Your first press has already settled 2 collections'],
    // The second press keeps the reference but names one note instead of two. It has to be refused
    // with the count of the first press, 2, and the row stays settled under 'CASH-1'.
    press: (chosen) => hand('CASH-1', ...chosen),
    before: collect,
    undo: collect,
  }),
});
