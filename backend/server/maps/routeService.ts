import { distanceInMetres } from '@/platform/location/distance';
import type { Service } from '../service';

/** Stands in for a route service. It knows no roads: from each point it drives east or west, and then north or south. */
export const ROUTES_PREFIX = '/routes';

/** In metres a second: town traffic. */
const SPEED = 11;
/** No road leads further than this many metres. */
const REACH = 1_500_000;

const refuse = (code: string, message: string) => Response.json({ code, message }, { status: 400 });

export const routeService: Service = {
  prefix: ROUTES_PREFIX,
  async handle(request) {
    const [, list = ''] = new URL(request.url).pathname.split('/route/v1/driving/');
    const points = decodeURIComponent(list)
      .split(';')
      .map((pair) => {
        const [longitude = Number.NaN, latitude = Number.NaN] = pair.split(',').map(Number);
        return { longitude, latitude };
      });
    const isPoint = ({ longitude, latitude }: (typeof points)[number]) =>
      Math.abs(longitude) <= 180 && Math.abs(latitude) <= 90;
    if (points.length < 2 || !points.every(isPoint))
      return refuse('InvalidQuery', 'Two or more points are needed');

    const line = points.flatMap((point, index) => {
      const from = points[index - 1];
      return from ? [{ longitude: point.longitude, latitude: from.latitude }, point] : [point];
    });
    const legs = line.map((point, index) => distanceInMetres(line[index - 1] ?? point, point));
    if (legs.some((leg) => leg > REACH)) return refuse('NoRoute', 'Impossible route between points');
    const distance = legs.reduce((sum, leg) => sum + leg);
    const coordinates = line.map(({ longitude, latitude }) => [longitude, latitude]);
    return Response.json({
      code: 'Ok',
      routes: [{ distance, duration: distance / SPEED, geometry: { type: 'LineString', coordinates } }],
    });
  },
};
