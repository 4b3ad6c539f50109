/*
 * Runs the rights through combinations of permissions, cart access, context and tabs, and compares
 * the names of the offered actions in the order in which the result lists them.
 */
import { sheetRights } from './sheetRights';

type RightsInput = Parameters<typeof sheetRights>[0];

const ALL = { can_add_to_bucket: true, can_apply_discount: true, can_adjust_stock: true };

test.each<[Partial<RightsInput>, string[]]>([
  [{ row: null }, ['canAddToBucket']],
  [{ row: null, mayViewCart: false, context: 'sales' }, []],
  [{ row: { can_add_to_bucket: null, can_apply_discount: true } }, []],
  [{}, ['canAdjustStock', 'canAddToBucket', 'canApplyDiscount']],
  [{ mayViewCart: false, enabledTabs: [] }, ['canApplyDiscount']],
  [{ mayViewCart: false, context: 'sales' }, ['canAddToBucket', 'canApplyDiscount']],
  [{ enabledTabs: [], context: 'warehouse' }, ['canAdjustStock', 'canApplyDiscount']],
])('%j offers %j', (standing, offered) => {
  const rights = sheetRights({
    row: ALL,
    context: 'general',
    mayViewCart: true,
    enabledTabs: ['operations'],
    ...standing,
  });
  // Keeps the flags that start with "can" and are on; the facts to show and the maximum percent
  // are not compared.
  expect(
    Object.entries(rights).flatMap(([name, isOn]) => (isOn && name.startsWith('can') ? name : [])),
  ).toEqual(offered);
});
