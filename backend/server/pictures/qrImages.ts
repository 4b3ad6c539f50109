import bwipjs from 'bwip-js/node';
import type { Service } from '../service';

/** Stands in for the public service that draws QR codes. The picture comes near the size asked for, in whole modules. */
export const QR_PREFIX = '/qr';

const LONGEST_TEXT = 900;
/** The pixels of a short code with its margin at scale 1. */
const SMALLEST = 58;

export const qrImages: Service = {
  prefix: QR_PREFIX,
  async handle(request) {
    const { pathname, searchParams } = new URL(request.url);
    const text = searchParams.get('data');
    if (!pathname.endsWith('/v1/create-qr-code/') || !text || Buffer.byteLength(text) > LONGEST_TEXT) {
      return Response.json({ message: 'No such code' }, { status: 400 });
    }
    const side = Math.min(Number.parseInt(searchParams.get('size') ?? '', 10) || 200, 1000);
    const scale = Math.max(1, Math.ceil(side / SMALLEST));
    const picture = await bwipjs.toBuffer({
      bcid: 'qrcode',
      text,
      scale,
      padding: 8,
      backgroundcolor: 'FFFFFF',
    });
    return new Response(new Uint8Array(picture), {
      headers: { 'content-type': 'image/png', 'cache-control': 'max-age=86400' },
    });
  },
};
