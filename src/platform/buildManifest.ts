/** The public part of `app.config.ts`; the bundler writes it here as a text, plain Node has none. */
export const buildManifest: { version?: string; extra?: Record<string, unknown> } = JSON.parse(
  process.env.APP_MANIFEST ?? '{}',
);
