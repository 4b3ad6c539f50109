import type { Service } from '../service';

/** Stands in for a tile server. The town is made up and covers the earth, but is the same across tiles and zooms. */
export const TILES_PREFIX = '/tiles';

// Lengths are pixels at zoom 16, about 2 m each.
const BLOCK = 56;
/** How much `bend` can differ within a tile, beyond a third of the tile's own size. */
const SLACK = 40;

/** The narrowest first: every how many blocks one runs, and from which zoom it shows. */
const ROADS = [
  { every: 1, from: 15, width: 5, color: '#fff' },
  { every: 4, from: 12, width: 8, color: '#fff' },
  { every: 16, from: 10, width: 11, color: '#f9e9a8' },
  { every: 64, from: 8, width: 15, color: '#f6c58f' },
];

const GROUNDS = ['#cde6bd', '#cde6bd', '#b3d5e3', '#ebdfdc', '#e4e0da', '#e4e0da', '#e4e0da'];

/** A number from 0 to 1 that is always the same for a spot. */
function chance(x: number, y: number, kind: number): number {
  const mixed = Math.imul(x, 374761393) + Math.imul(y, 668265263) + Math.imul(kind, 1442695041);
  const stirred = Math.imul(mixed ^ (mixed >>> 13), 1274126177);
  return ((stirred ^ (stirred >>> 16)) >>> 0) / 2 ** 32;
}

/** Bends the straight grid of streets, so that it looks like a town. */
const bend = (along: number) =>
  900 * Math.sin(along / 4700) + 70 * Math.sin(along / 830) + 15 * Math.sin(along / 290);

function drawTile(zoom: number, column: number, row: number): string {
  const scale = 2 ** (zoom - 16);
  /** From blocks to the tile's pixels. */
  const at = (x: number, y: number) =>
    [
      (x * BLOCK + bend(y * BLOCK)) * scale - column * 256,
      (y * BLOCK + bend(x * BLOCK + 900)) * scale - row * 256,
    ].map((pixels) => pixels.toFixed(1));
  const steps = (size: number) => [0, 1, 2, 3, 4].map((quarter) => (quarter * size) / 4);
  const east = (x: number, y: number, size: number) => steps(size).map((step) => at(x + step, y));
  const south = (x: number, y: number, size: number) => steps(size).map((step) => at(x, y + step));
  const patch = (x: number, y: number, size: number, fill: string) => {
    const edge = [east(x, y, size), south(x + size, y, size)];
    const back = [south(x, y, size), east(x, y + size, size)].flat().reverse();
    return `<path d="M${[...edge.flat(), ...back].join(' ')}z" fill="${fill}"/>`;
  };
  /** The corners of the squares of this size that can touch the tile. */
  const squares = (size: number) => {
    const side = 256 / scale;
    const span = (middle: number) => {
      const reach = side * (1 / 2 + 1 / 3) + SLACK;
      const first = Math.floor((middle - reach) / BLOCK / size);
      const last = Math.floor((middle + reach) / BLOCK / size);
      return Array.from({ length: last - first + 1 }, (_, index) => (first + index) * size);
    };
    // The point of the straight grid that is bent to the tile's middle.
    let [midX, midY] = [0, 0];
    for (let round = 0; round < 8; round++) {
      midX = (column + 0.5) * side - bend(midY);
      midY = (row + 0.5) * side - bend(midX + 900);
    }
    return span(midX).flatMap((x) => span(midY).map((y) => [x, y] as const));
  };
  const groundAt = (x: number, y: number) => GROUNDS[Math.floor(chance(x >> 2, y >> 2, 1) * 26)];
  const isBuilt = (x: number, y: number) => !GROUNDS.slice(0, 3).includes(groundAt(x, y) ?? '');

  const grounds = (zoom >= 12 ? squares(4) : []).map(([x, y]) => {
    const ground = groundAt(x, y);
    return ground ? patch(x, y, 4, ground) : '';
  });
  const houses = (zoom >= 16 ? squares(1) : [])
    .filter(([x, y]) => isBuilt(x, y))
    .flatMap(([x, y]) =>
      [0, 1, 2, 3].map((plot) => {
        const size = 0.34 * chance(x, y, 10 + plot) ** 0.3;
        return size < 0.2
          ? ''
          : patch(x + 0.13 + (plot % 2) * 0.4, y + 0.13 + (plot >> 1) * 0.4, size, '#d9d1c9');
      }),
    );
  const roads = ROADS.filter(({ from }) => zoom >= from).map(({ every, width, color }) => {
    const runs = (x: number, y: number, kind: number) =>
      (every > 1 || isBuilt(x, y)) && chance(x, y, kind + every) > (every > 16 ? 0.1 : 0.25);
    const lines = squares(every).flatMap(([x, y]) =>
      // Long roads in short pieces, so that they bend like the blocks beside them.
      Array.from({ length: zoom >= 12 ? Math.ceil(every / 4) : 1 }, (_, piece) => {
        const size = zoom >= 12 ? Math.min(every, 4) : every;
        const across = runs(x, y, 2) ? `M${east(x + piece * 4, y, size).join(' ')}` : '';
        return across + (runs(x, y, 3) ? `M${south(x, y + piece * 4, size).join(' ')}` : '');
      }),
    );
    return { path: lines.join(''), width: width * scale ** 0.6, color };
  });
  const stroke = (path: string, color: string, width: number) =>
    `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>`;

  return [
    '<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><path d="M0 0h256v256H0z" fill="#f1eee8"/>',
    ...grounds,
    ...houses,
    ...roads.map(({ path, width }) => stroke(path, '#d3cdc4', width + 1.2)),
    ...roads.map(({ path, width, color }) => stroke(path, color, width)),
    '</svg>',
  ].join('');
}

export const mapTiles: Service = {
  prefix: TILES_PREFIX,
  async handle(request) {
    const tile = new URL(request.url).pathname.match(/\/(1?\d)\/(\d{1,6})\/(\d{1,6})\.svg$/);
    if (!tile) return Response.json({ message: 'No such tile' }, { status: 404 });
    return new Response(drawTile(Number(tile[1]), Number(tile[2]), Number(tile[3])), {
      headers: { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' },
    });
  },
};
