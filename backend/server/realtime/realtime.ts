/*
 * Holds the WebSocket connections on which clients join topics, and passes row changes on to them.
 * A join puts its subscriptions into one list of channels shared by all sockets, and the first
 * such join starts listening to the database. Each notification then queues a run that empties the
 * table of noted changes and sends them to the channels they concern. A channel goes when its
 * client leaves, joins the topic anew or loses its socket.
 */
import type { Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import { publishableKey } from '../app/publishableKey';
import type { OpenDatabase } from '../postgres/database';
import { concerns, isUnderstood, type RowChange, type Subscription } from './subscription';

/** The client's messages: [number of the join, number of this message, topic, event, payload]. */
type Message = [string | null, string | null, string, string, Record<string, unknown>];

interface Channel {
  socket: WebSocket;
  join: string | null;
  topic: string;
  subscriptions: Subscription[];
}

/** Tells the clients of row changes. */
export class Realtime {
  private readonly sockets = new WebSocketServer({ noServer: true });
  private channels: Channel[] = [];
  private listening?: Promise<void>;
  /**
   * The end of a chain of runs: each starts after the one before it, which keeps changes in order.
   */
  private delivery = Promise.resolve();
  private lastId = 0;

  constructor(
    private readonly db: OpenDatabase,
    private readonly log: (line: string) => void,
  ) {}

  serve(server: Server) {
    server.on('upgrade', (request, stream, head) => {
      // The request's URL is only a path and query, so a filler host is needed to parse it.
      const { pathname, searchParams } = new URL(`http://backend${request.url}`);
      if (pathname !== '/realtime/v1/websocket') return stream.end('HTTP/1.1 404 Not Found\r\n\r\n');
      const allowed = searchParams.get('apikey') === publishableKey;
      if (!allowed) return stream.end('HTTP/1.1 401 Unauthorized\r\n\r\n');
      this.sockets.handleUpgrade(request, stream, head, (socket) => this.follow(socket));
    });
  }

  close() {
    // Closing the WebSocket server does not end connections that are already open.
    for (const socket of this.sockets.clients) socket.terminate();
    this.sockets.close();
  }

  private follow(socket: WebSocket) {
    socket.on('close', () => this.leave((channel) => channel.socket === socket));
    socket.on('error', () => socket.terminate());
    socket.on('message', (data, isBinary) => {
      if (isBinary) return;
      this.answer(socket, String(data)).catch((error) => {
        this.log(`Realtime: ${error}`);
        socket.close();
      });
    });
  }

  private leave(isMeant: (channel: Channel) => boolean) {
    this.channels = this.channels.filter((channel) => !isMeant(channel));
  }

  private async answer(socket: WebSocket, text: string) {
    const [join, ref, topic, event, payload]: Message = JSON.parse(text);
    const reply = (status: 'ok' | 'error', response: object = {}) =>
      send(socket, [join, ref, topic, 'phx_reply', { status, response }]);
    if (event === 'phx_join' || event === 'phx_leave') {
      // A second join replaces the first; otherwise the client would get each change twice.
      this.leave((channel) => channel.socket === socket && channel.topic === topic);
    }
    if (event !== 'phx_join') return reply('ok');

    const { postgres_changes = [] } = (payload.config ?? {}) as { postgres_changes?: Subscription[] };
    // The id is set after the spread, so it wins over one that the client sent. The count is
    // shared by all sockets.
    const subscriptions = postgres_changes.map((wanted) => ({ ...wanted, id: ++this.lastId }));
    if (!subscriptions.every(isUnderstood)) return reply('error', { reason: 'Unable to subscribe' });
    // Joins that come in meanwhile await the same promise, so the listener is set up once.
    this.listening ??= this.listen();
    await this.listening;
    this.channels.push({ socket, join, topic, subscriptions });
    reply('ok', { postgres_changes: subscriptions });
    const message = 'Subscribed to PostgreSQL';
    send(socket, [join, null, topic, 'system', { status: 'ok', extension: 'postgres_changes', message }]);
  }

  private async listen() {
    await this.db.listen('realtime', () => {
      // The catch keeps the chain going: a failed run is logged and the next one still starts.
      this.delivery = this.delivery
        .then(() => this.deliver())
        .catch((error) => this.log(`Realtime: ${error}`));
    });
    // Nobody was there to hear of these.
    await this.db.exec('truncate realtime.changes');
  }

  private async deliver() {
    // Reading and deleting are one statement, so no later run sees the same change. Three changes
    // of one transaction ring once, and that run takes all three.
    const changes = await this.db.query<{ change: RowChange }>(
      'with taken as (delete from realtime.changes returning *) select change from taken order by number',
    );
    for (const { change } of changes) {
      for (const { socket, join, topic, subscriptions } of this.channels) {
        const ids = subscriptions.filter((item) => concerns(item, change)).map(({ id }) => id);
        if (ids.length) send(socket, [join, null, topic, 'postgres_changes', { ids, data: change }]);
      }
    }
  }
}

const send = (socket: WebSocket, message: Message) => socket.send(JSON.stringify(message));
