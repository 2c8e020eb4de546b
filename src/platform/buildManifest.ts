/** The public part of `app.config.ts`. The bundler inserts it here as a text. In plain Node it is missing. */
export const buildManifest: { version?: string; extra?: Record<string, unknown> } = JSON.parse(
  process.env.APP_MANIFEST ?? '{}',
);
