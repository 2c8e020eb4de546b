import { createServer, type IncomingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { talkTo } from './talkTo';

interface ReceivedRequest {
  method: string;
  /** Path and query as they arrived. */
  url: string;
  headers: IncomingHttpHeaders;
  body: string;
}

interface ScriptedAnswer {
  status?: number;
  headers?: Record<string, string>;
  body?: unknown;
  /** Closes the connection instead of answering. */
  drop?: boolean;
}

type Answer = ScriptedAnswer | Promise<ScriptedAnswer>;

/** Starts an HTTP service that gives the answers set by the test and keeps the received requests in `requests`. */
export async function startScriptedService() {
  const requests: ReceivedRequest[] = [];
  const service = {
    requests,
    answer: (_request: ReceivedRequest): Answer => ({}),
    /** "POST /v1/…" of each request so far. */
    log: () => requests.map(({ method, url }) => `${method} ${url}`),
    close: () => server.close(),
  };

  const server = createServer(async (incoming, outgoing) => {
    const chunks: Buffer[] = [];
    for await (const chunk of incoming) chunks.push(chunk);
    const { method = '', url = '', headers } = incoming;
    const request = { method, url, headers, body: Buffer.concat(chunks).toString() };
    requests.push(request);
    const answer = await service.answer(request);
    if (answer.drop) return incoming.socket.destroy();
    const text = typeof answer.body === 'string' ? answer.body : JSON.stringify(answer.body ?? {});
    outgoing.writeHead(answer.status ?? 200, { 'content-type': 'application/json', ...answer.headers });
    outgoing.end(text);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));

  talkTo(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
  return service;
}
