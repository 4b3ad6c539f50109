import type { Locator } from 'playwright-core';

/**
 * Enters text as a person does: taps the field, and types on the keyboard over what it holds.
 *
 *   await typeInto(page.getByLabel('Notes'), 'With assembly');
 *
 * Setting a field's value directly would also succeed where no finger can get into the field.
 */
export async function typeInto(field: Locator, text: string) {
  await field.tap();
  // A field that selects its text on focus does so by a timer, which must not fire between two keys.
  await field.evaluate(() => new Promise((resolve) => setTimeout(resolve)));
  if (!(await field.evaluate((element) => element === document.activeElement))) {
    throw new Error(`A tap does not leave the cursor in ${field}.`);
  }
  const { keyboard } = field.page();
  await keyboard.press('ControlOrMeta+A');
  await (text ? keyboard.type(text) : keyboard.press('Backspace'));
}
