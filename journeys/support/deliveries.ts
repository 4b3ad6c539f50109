/*
 * Takes a phone through the delivery form, from the signature to its completion, and then checks
 * in the backend what came of it. `deliver` returns once the form has gone; `expectArrivedOnce`
 * reads the note, its pictures and its payment.
 */
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { noteById } from '@/deliveries/testRows';
import { chooseFile } from './files';
import { button } from './taps';
import { typeInto } from './typing';

/** Delivers the current stop with a signature, a photo, and its cash unless another amount is given. */
export async function deliver(phone: Page, amount?: string) {
  await button(phone, 'Deliver').click();
  if (amount) await typeInto(phone.getByLabel('Amount', { exact: true }), amount);
  await phone.getByRole('switch', { name: 'Payment collected' }).click();
  await typeInto(phone.getByLabel('Received By'), 'Noor Haddad');
  const pad = phone.frameLocator('iframe[title="Signature"]').locator('canvas');
  // The stroke needs the button held between two points of the canvas; a mere click would draw no
  // line.
  await pad.hover({ position: { x: 40, y: 60 } });
  await phone.mouse.down();
  await pad.hover({ position: { x: 220, y: 120 } });
  await phone.mouse.up();
  await phone.getByLabel('Signed', { exact: true }).waitFor();
  await chooseFile(button(phone, 'Add'));
  await button(phone, 'Remove photo 1').waitFor();
  await button(phone, 'Complete delivery').click();
  await phone.getByLabel('Received By').waitFor({ state: 'detached' });
}

export async function expectArrivedOnce(noteId: string, amount: number) {
  const { status, signature_url, photo_urls } = await noteById(noteId);
  expect(status).toBe('delivered');
  const pictures = await Promise.all(
    [signature_url, ...(photo_urls ?? [])].map(async (url) => (await fetch(url ?? '')).text()),
  );
  // A PNG begins with one byte that is no text, then these letters. Two entries mean the signature
  // and exactly one photo.
  expect(pictures.map((picture) => picture.slice(1, 4))).toEqual(['PNG', 'PNG']);
  // A second payment row would fail this too; with an amount of 0 there must be none.
  expect(await sql('select amount from payments where delivery_note_id = $1', [noteId])).toEqual(
    amount ? [{ amount }] : [],
  );
}
