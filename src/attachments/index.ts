export { DownloadProgressRing } from './DownloadProgressRing';
