import type { Service } from '../service';
import { boxesOf, DRAWINGS, type Drawing } from './drawings';
import { paint } from './png';

const PREFIX = '/pictures';

/** Rows are seeded before anybody knows under which address a phone will reach this backend. */
const OWN_ADDRESS = 'http://backend.invalid';

/** The colour is six hexadecimal digits. */
export const pictureAddress = (drawing: Drawing, color: string) =>
  `${OWN_ADDRESS}${PREFIX}/${drawing}/${color}.png`;

/** An answer with its pictures' addresses as the one who asked can reach them. */
export const withPicturesAt = (url: string, body: string) => body.replaceAll(OWN_ADDRESS, url);

/** A request with its pictures' addresses as they are stored, since the app compares what it has read with the row. */
export const withPicturesAsStored = (url: string, body: string) =>
  body.replaceAll(`${url}${PREFIX}/`, `${OWN_ADDRESS}${PREFIX}/`);

/** Stands in for the photos of the demo products. */
export const productPictures: Service = {
  prefix: PREFIX,
  async handle(request) {
    const [, drawing = '', color = ''] =
      new URL(request.url).pathname.match(/\/(\w+)\/([0-9a-f]{6})\.png$/) ?? [];
    if (!Object.hasOwn(DRAWINGS, drawing)) {
      return Response.json({ message: 'No such picture' }, { status: 404 });
    }
    const picture = paint(boxesOf(drawing as Drawing, [...Buffer.from(color, 'hex')]));
    return new Response(new Uint8Array(picture), {
      headers: { 'content-type': 'image/png', 'cache-control': 'max-age=86400' },
    });
  },
};
