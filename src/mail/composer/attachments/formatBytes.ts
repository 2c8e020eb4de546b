const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];

/** The size of a file that the user attaches, to one decimal. Received files are listed with `formatFileSize`. */
export function formatBytes(bytes: number): string {
  let unit = 0;
  while (unit < UNITS.length - 1 && bytes >= 1024 ** (unit + 1)) unit += 1;
  return `${Math.round((bytes / 1024 ** unit) * 10) / 10} ${UNITS[unit]}`;
}
