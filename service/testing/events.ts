import { io, type Socket } from 'socket.io-client';
import type { TestClient } from './client';

interface Listener {
  socket: Socket;
  /** All events so far, in order. */
  events: [name: string, payload: unknown][];
  /** Resolves to the oldest event of this name that an earlier call hasn't returned. */
  next(name: string): Promise<unknown>;
  close(): void;
}

/** Opens the event socket as the application does. */
export async function listen(url: string, client: TestClient): Promise<Listener> {
  const { body } = await client.get('/v1/auth/ws/token');
  const socket = io(url, {
    transports: ['websocket'],
    auth: { token: body.token },
    forceNew: true,
    reconnection: false,
  });
  const events: Listener['events'] = [];
  const taken = new Set<number>();
  let wake = () => {};
  socket.onAny((name: string, payload: unknown) => {
    events.push([name, payload]);
    wake();
  });
  await new Promise<void>((resolve, reject) => {
    socket.on('connect', resolve);
    socket.on('connect_error', reject);
  });
  return {
    socket,
    events,
    async next(name) {
      for (;;) {
        const index = events.findIndex(([event], place) => event === name && !taken.has(place));
        if (index >= 0) {
          taken.add(index);
          return events[index]![1];
        }
        await new Promise<void>((resolve) => {
          wake = resolve;
        });
      }
    },
    close: () => socket.close(),
  };
}
