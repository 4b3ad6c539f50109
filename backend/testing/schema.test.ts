/** @jest-environment ./backend/testing/environment.ts */

declare const schemaFaults: string[];

test('every statement of the schema runs', () => {
  expect(schemaFaults).toEqual([]);
});
