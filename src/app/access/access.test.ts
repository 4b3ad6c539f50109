/*
 * Checks the permission and ownership rules with handmade rows, without a store or a database.
 * Opening a screen is refused by default: a missing row, unloaded permissions or a value other
 * than true all give false. The data scope goes the other way and answers "all" when there is no
 * row.
 */
import { applyOwnershipFilter, isOwnedByUser } from './ownership';
import { canViewScreen, getDataScope, type ScreenPermission } from './permissions';

/**
 * The unknown type and the cast let a case carry a value such as the string 'true'.
 */
const row = (screen_name: string, can_view: unknown, data_scope: string | null = null) =>
  ({ screen_name, can_view, data_scope }) as ScreenPermission;

// In the case with two rows the names differ only in case, and the refusing row stands first; the
// expected false shows that the first match decides.
test.each([
  ['a granted screen, whatever the case', [row('qrscanner', true)], true, true],
  ['before the rows have loaded', [row('qrscanner', true)], false, false],
  ['a screen without a row', [row('quotes', true)], true, false],
  ['a value that is not exactly true', [row('qrscanner', 'true')], true, false],
  ['the first of two rows', [row('QRScanner', false), row('qrscanner', true)], true, false],
])('may the scanner be opened: %s', (_case, permissions, loaded, expected) => {
  expect(canViewScreen('QRScanner', permissions, loaded)).toBe(expected);
});

test('lists show everything unless the role says "own"', () => {
  expect(getDataScope('quotes', [])).toBe('all');
  expect(getDataScope('quotes', [row('quotes', true)])).toBe('all');
  expect(getDataScope('quotes', [row('Quotes', true, 'own')])).toBe('own');
});

test.each([
  ['sessions', { userId: 'u', workerId: 'w' }, 'salesman_id.eq.u,salesman_worker_id.eq.w'],
  ['quotes', { userId: 'u' }, 'created_by.eq.u'],
  ['sessions', {}, undefined],
  ['products', { userId: 'u' }, undefined],
])('own %s for %j are filtered by %s', (entity, ids, filter) => {
  const query = {
    asked: undefined as string | undefined,
    // Returns a copy that carries the terms, so `asked` stays undefined when no filter was
    // applied.
    or: (terms: string) => ({ ...query, asked: terms }),
  };
  expect(applyOwnershipFilter(query, entity, ids).asked).toBe(filter);
});

test('a record is one’s own by any of its owners', () => {
  const session = { salesman_id: 'someone', salesman_worker_id: 'w' };
  expect(isOwnedByUser('sessions', session, { userId: 'u', workerId: 'w' })).toBe(true);
  expect(isOwnedByUser('sessions', session, { userId: 'u' })).toBe(false);
  // The record's owner and the user's id are both missing here, and two missing values must not
  // count as a match.
  expect(isOwnedByUser('orders', { created_by: undefined }, {})).toBe(false);
  expect(isOwnedByUser('products', {}, {})).toBe(true);
  expect(isOwnedByUser('quotes', null, { userId: 'u' })).toBe(false);
});
