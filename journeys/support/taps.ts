/** Gets about as an employee does, by what is on the screen. */
import type { Page } from 'playwright-core';
import { typeInto } from './typing';

type Name = string | RegExp;

export const buttons = (page: Page, name: Name) => page.getByRole('button', { name, exact: true });

/** The topmost of that name. */
export const button = (page: Page, name: Name) => buttons(page, name).last();

export async function press(page: Page, ...names: Name[]) {
  for (const name of names) await button(page, name).click();
}

export const sees = (page: Page, text: Name) =>
  page.getByText(text).filter({ visible: true }).last().waitFor();

export const enter = (page: Page, label: string, text: string) =>
  typeInto(page.getByLabel(label, { exact: true }).last(), text);

/** Reads the alert that has these words, and answers it. */
export async function told(page: Page, words: Name, answer: Name = 'OK') {
  const alert = page.getByRole('alertdialog').filter({ hasText: words });
  const text = await alert.innerText();
  await alert.getByRole('button', { name: answer, exact: true }).click();
  return text;
}

/** Header and tab bar slide away over a scrolled list, and an open search takes the place of the header's buttons. */
async function showBars(page: Page) {
  await page.mouse.move(195, 400);
  await page.mouse.wheel(0, -10_000);
  const close = button(page, 'Close search');
  if (await close.isVisible()) await close.click();
}

/** Goes back to the tabs, which alone have an address in lower case, and opens one. */
export async function openTab(page: Page, name: string) {
  while (/\/[A-Z]\w+$/.test(page.url())) {
    const left = page.url();
    await showBars(page);
    const back = button(page, /^Back/);
    await ((await back.isVisible()) ? back.click() : page.goBack());
    await page.waitForURL(({ href }) => href !== left);
  }
  await showBars(page);
  await page.getByRole('tab', { name }).click();
}

async function openOperations(page: Page, mode: 'My Tools' | 'My Work') {
  await openTab(page, 'Operations');
  const toggle = button(page, /^Switch to My/);
  if ((await toggle.getAttribute('aria-label')) === `Switch to ${mode}`) await toggle.click();
}

export async function openTool(page: Page, label: string) {
  await openOperations(page, 'My Tools');
  await page.getByTestId('my-tools').getByRole('button', { name: label, exact: true }).click();
  await page.waitForURL(/\/[A-Z]\w+$/);
}

/** Finds a piece of work in the queue and opens it. */
export async function openWork(page: Page, title: string) {
  await openOperations(page, 'My Work');
  await press(page, 'Search your work');
  await enter(page, 'Search title or reason', title);
  await press(page, new RegExp(title));
}
