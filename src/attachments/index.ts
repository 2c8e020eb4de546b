export { DownloadProgressRing } from './DownloadProgressRing';
export { GlassSurface } from './GlassSurface';
export * from './panel';
