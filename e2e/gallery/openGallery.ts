import { afterAll, beforeAll } from 'vitest';
import { type RunningService, startService } from '../../service/server';
import { openPage } from '../browser';

let host: RunningService;
beforeAll(async () => {
  host = await startService({ webDir: '.build/e2e-gallery' });
});
afterAll(() => host?.close());

/** Opens a section of the gallery, which shows controls without the application around them. */
export const openGallery = (section: string, theme: 'light' | 'dark' = 'light') =>
  openPage(`${host.url}/?section=${section}&theme=${theme}`);
