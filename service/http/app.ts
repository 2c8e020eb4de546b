import type { HttpBindings } from '@hono/node-server';
import type { Context, Hono } from 'hono';

interface Env {
  Bindings: HttpBindings;
}

export type App = Hono<Env>;
export type Call = Context<Env>;
