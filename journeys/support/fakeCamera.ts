import { rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';

export const WIDTH = 640;
export const HEIGHT = 480;

/** A film of one picture, which all phones of a journey see. */
const FILM = join(tmpdir(), `vorka-camera-${process.pid}.y4m`);

/** Shows the camera these grey values, row by row; a bare wall without them. */
export function showPicture(grey = Buffer.alloc(WIDTH * HEIGHT, 200), flag = 'r+') {
  const head = Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420jpeg\nFRAME\n`);
  // Written over, never emptied: an open camera is reading it.
  writeFileSync(FILM, Buffer.concat([head, grey, Buffer.alloc(grey.length / 2, 128)]), { flag });
}

/** Starts a browser that has a camera and a microphone, and allows both. */
export async function withFakeCamera(launch: (args: string[]) => Promise<Browser>): Promise<Browser> {
  showPicture(undefined, 'w');
  const browser = await launch([
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-video-capture=${FILM}`,
  ]);
  return browser.on('disconnected', () => rmSync(FILM, { force: true }));
}
