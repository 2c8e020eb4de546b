import { startService } from './server';

const DEFAULT_PORT = 4600;

startService({ port: Number(process.env.PORT ?? DEFAULT_PORT), webDir: process.env.WEB_DIR }).then(
  ({ url }) => console.log(`Vorlix Mail's local service: ${url}`),
  (error: unknown) => {
    console.error(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  },
);
