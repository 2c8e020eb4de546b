import type { HttpBindings } from '@hono/node-server';
import type { Context, Hono } from 'hono';

interface Env {
  Bindings: HttpBindings;
  Variables: {
    /** When the request began to arrive, in real time. */
    beganAt: number;
  };
}

export type App = Hono<Env>;
export type Call = Context<Env>;
