import type { Server as HttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { Sockets } from './http/sockets';
import { createApp } from './routes';
import { createService } from './service';

const HOST = '127.0.0.1';

export interface ServiceOptions {
  /** 0 takes any free port. */
  port?: number;
  /** The folder of the browser build. Without it the service serves no page. */
  webDir?: string;
}

export interface RunningService {
  url: string;
  close(): Promise<void>;
}

function listen(server: HttpServer, port: number): Promise<void> {
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, HOST, resolve);
  });
}

export async function startService({ port = 0, webDir }: ServiceOptions = {}): Promise<RunningService> {
  const service = createService();
  const app = createApp(service, webDir);
  // The framework must not replace global objects: the process may belong to a test.
  const server = createAdaptorServer({ fetch: app.fetch, overrideGlobalObjects: false }) as HttpServer;
  const sockets = new Sockets(server, service.traffic, service.socketTokens);
  service.world.events = sockets;
  await listen(server, port);
  return {
    url: `http://${HOST}:${(server.address() as AddressInfo).port}`,
    async close() {
      service.traffic.clear();
      service.world.clock.reset();
      await sockets.close();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}
