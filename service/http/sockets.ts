/*
 * Sends events to signed-in clients over Socket.IO and lets tests disturb these connections. An
 * upgrade request is logged, held or refused by a rule, and then passed to the inner server. After
 * that, `#admit` reads the token and puts the socket into two rooms, one for the user and one for
 * the session. The sending and counting methods rely on these rooms.
 */
import { createServer, type Server as HttpServer, type IncomingMessage, STATUS_CODES } from 'node:http';
import type { Duplex } from 'node:stream';
import { Server, type Socket } from 'socket.io';
import type { SocketTokens } from '../world/socketTokens';
import type { EventSender, EventTarget } from '../world/world';
import type { Exchange } from './requestLog';
import { replacesWork, waitFor } from './rules';
import type { Traffic } from './traffic';

const SOCKET_PATH = '/socket.io';

interface SocketData {
  userId: string;
  sessionId: string;
}

/**
 * The prefix keeps these rooms apart from the users' rooms, which are named by the bare user ID.
 */
function room(sessionId: string): string {
  return `session:${sessionId}`;
}

/**
 * The event socket. The tests' rules see each handshake first: the socket server listens on an inner server without a
 * port, which gets only the handshakes that the rules let through.
 */
export class Sockets implements EventSender {
  #inner = createServer();
  #io: Server;
  /**
   * Leads from the request, which both steps of a connection share, to its log entry. An entry
   * here goes away with its request.
   */
  #exchanges = new WeakMap<IncomingMessage, Exchange>();

  constructor(outer: HttpServer, traffic: Traffic, tokens: SocketTokens) {
    // Only WebSocket works here: long polling would need ordinary requests, and the inner server
    // gets nothing but upgrades.
    this.#io = new Server(this.#inner, { path: SOCKET_PATH, transports: ['websocket'], serveClient: false });
    this.#io.use((socket, next) => this.#admit(socket, tokens, next));
    outer.on('upgrade', (request, stream, head) => {
      void this.#upgrade(request, stream, head, traffic).catch((error: unknown) => {
        console.error(error);
        stream.destroy();
      });
    });
  }

  async #upgrade(request: IncomingMessage, stream: Duplex, head: Buffer, traffic: Traffic): Promise<void> {
    const exchange = traffic.log.begin(request);
    this.#exchanges.set(request, exchange);
    // Without a listener, an error on the stream would end the process, for example when a client
    // breaks off while a rule holds its handshake.
    stream.on('error', () => stream.destroy());
    stream.on('close', () => {
      // Fills in 499 only if no status is set yet. A connection that was admitted keeps its 101
      // when it closes.
      exchange.status ??= 499;
    });
    if (exchange.path !== `${SOCKET_PATH}/`) {
      stream.destroy();
      return;
    }
    const rule = traffic.rules.take(request);
    if (rule) await waitFor(rule);
    if (rule && replacesWork(rule)) {
      // A rule with a body but no status counts as 400. The body itself isn't sent.
      exchange.status = rule.drop ? 444 : (rule.status ?? 400);
      if (!rule.drop) {
        const reason = STATUS_CODES[exchange.status] ?? '';
        stream.write(
          `HTTP/1.1 ${exchange.status} ${reason}\r\nConnection: close\r\nContent-Length: 0\r\n\r\n`,
        );
      }
      stream.destroy();
      return;
    }
    this.#inner.emit('upgrade', request, stream, head);
  }

  /**
   * Runs when the WebSocket is already open, because the token comes in a Socket.IO packet. So 401
   * appears only in the log, and the client gets a connection error with the text "Unauthorized".
   */
  #admit(socket: Socket, tokens: SocketTokens, next: (error?: Error) => void): void {
    const { auth } = socket.handshake;
    const session = typeof auth.token === 'string' ? tokens.read(auth.token) : null;
    const exchange = this.#exchanges.get(socket.request);
    if (exchange) {
      exchange.body = auth;
      exchange.status = session ? 101 : 401;
    }
    if (!session) {
      next(new Error('Unauthorized'));
      return;
    }
    socket.data = { userId: session.userId, sessionId: session.id } satisfies SocketData;
    void socket.join([session.userId, room(session.id)]);
    next();
  }

  send(userId: string, event: string, payload?: unknown, target: EventTarget = {}): void {
    let audience = this.#io.to(target.onlySession ? room(target.onlySession) : userId);
    if (target.exceptSession) audience = audience.except(room(target.exceptSession));
    // Without a payload, the event has no argument. An `undefined` in the list would reach the
    // client as null.
    audience.emit(event, ...(payload === undefined ? [] : [payload]));
  }

  closeSession(sessionId: string): void {
    // Tells the client that the server ended the connection. The standard client then doesn't
    // reconnect by itself, unlike after `dropUser`, which looks like a lost connection.
    this.#io.in(room(sessionId)).disconnectSockets(true);
  }

  dropUser(userId: string): void {
    for (const { conn } of this.#socketsOf(userId)) conn.close();
  }

  /**
   * Simulates a connection that is open but dead: outgoing data is discarded. `done` must still be
   * called, or the stream would wait and pile up later writes.
   */
  silenceUser(userId: string): void {
    for (const { request } of this.#socketsOf(userId)) {
      request.socket._write = (_chunk, _encoding, done) => done();
      request.socket._writev = (_chunks, done) => done();
    }
  }

  dropAll(): void {
    for (const { conn } of this.#io.of('/').sockets.values()) conn.close();
  }

  #socketsOf(userId: string): Socket[] {
    const sockets = [...this.#io.of('/').sockets.values()];
    return sockets.filter(({ data }) => (data as SocketData).userId === userId);
  }

  /**
   * Counts sockets, not sessions. A room without sockets doesn't exist, which gives 0.
   */
  count(userId: string): number {
    return this.#io.of('/').adapter.rooms.get(userId)?.size ?? 0;
  }

  async close(): Promise<void> {
    await this.#io.close();
  }
}
