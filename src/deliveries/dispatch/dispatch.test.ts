/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { localToday } from '@/app/company/tenantClock';
import { startDelivery } from '../notes/noteChanges';
import { type Depot, noteById, openDepot } from '../testRows';
import { assignDriverToDeliveries, fetchAssignableDeliveries, fetchAssignableDrivers } from './dispatch';
import { notesShown } from './dispatchTabs';

let depot: Depot;
beforeAll(hurryRetries);
beforeEach(async () => {
  depot = await openDepot();
});

test('notes are assigned all or none, to the end of the day', async () => {
  const free = { status: 'ready', driver_id: null, delivery_date: localToday() } as const;
  const [one = '', two = '', gone = ''] = await depot.notes(free, free, {
    status: 'in_transit',
    delivery_date: localToday(),
    route_sequence: 4,
  });
  await expect(assignDriverToDeliveries([one, gone], depot.otherDriverId)).rejects.toThrow(
    'Nothing was assigned',
  );
  expect((await noteById(one)).driver_id).toBeNull();
  await assignDriverToDeliveries([two, one], depot.driverId);
  await assignDriverToDeliveries([two, one], depot.driverId);
  expect(await noteById(one)).toMatchObject({
    status: 'assigned',
    driver_id: depot.driverId,
    route_sequence: 6,
  });
});

test('what has to be driven next comes first, and what has no day last', async () => {
  const free = { status: 'ready', driver_id: null } as const;
  const [later, open, next] = await depot.notes(
    { ...free, delivery_date: '2027-03-02' },
    { ...free, delivery_date: null },
    { ...free, delivery_date: '2027-03-01' },
  );
  const shown = notesShown(await fetchAssignableDeliveries(depot.companyId), 'unassigned');
  expect(shown.map(({ id }) => id)).toEqual([next, later, open]);
});

test('a driver who has left is not offered', async () => {
  const { companyId, driverId } = depot;
  const role = newId();
  await insert('roles', [{ id: role, company_id: companyId, name: 'Driver' }]);
  await sql('update users set role_id = $1 where company_id = $2', [role, companyId]);
  await sql(`update users set status = 'inactive' where id <> $1`, [driverId]);
  expect(await fetchAssignableDrivers(companyId)).toMatchObject([{ id: driverId }]);
});

test('what a colleague has assigned since the notes were chosen stays so', async () => {
  const notes = await depot.notes({ status: 'ready', driver_id: null }, { status: 'ready', driver_id: null });
  const holders = async () => (await Promise.all(notes.map(noteById))).map(({ driver_id }) => driver_id);
  const seen = await holders();
  await assignDriverToDeliveries([notes[1] ?? ''], depot.driverId, [null]);
  await expect(assignDriverToDeliveries(notes, depot.otherDriverId, seen)).rejects.toThrow(
    'was given to another driver meanwhile',
  );
  expect(await holders()).toEqual([null, depot.driverId]);
  await assignDriverToDeliveries(notes, depot.otherDriverId, await holders());
  expect(await holders()).toEqual([depot.otherDriverId, depot.otherDriverId]);
});

test('who presses again after a lost answer is told when a colleague has given the delivery to another driver since', async () => {
  const [id = ''] = await depot.notes({ status: 'ready', driver_id: null });
  const { companyId, driverId, otherDriverId } = depot;
  for (const [press, refusal] of [
    [() => assignDriverToDeliveries([id], driverId, [null]), 'was given to another driver meanwhile'],
    [() => startDelivery({ deliveryId: id, driverId, companyId }), 'not assigned to you'],
  ] as const) {
    await sql(`update delivery_notes set driver_id = $2 where id = $1`, [
      id,
      refusal.startsWith('was') ? null : driverId,
    ]);
    await pressUnheard(press);
    await sql(`update delivery_notes set driver_id = $2, status = 'assigned' where id = $1`, [
      id,
      otherDriverId,
    ]);
    await expect(press()).rejects.toThrow(refusal);
    expect((await noteById(id)).driver_id).toBe(otherDriverId);
  }
});
