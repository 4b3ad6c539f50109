import { join } from 'node:path';
import type { Locator } from 'playwright-core';

const PICTURE = join(__dirname, '..', '..', 'assets', 'brand', 'icon.png');

type ChosenFile = string | { name: string; mimeType: string; buffer: Buffer };

/** Presses what opens the phone's camera, library or documents, and answers with a file: a picture, unless one is named. */
export async function chooseFile(button: Locator, file: ChosenFile = PICTURE) {
  const [chooser] = await Promise.all([button.page().waitForEvent('filechooser'), button.click()]);
  await chooser.setFiles(file);
}
