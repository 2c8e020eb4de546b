const UNITS = ['B', 'KB', 'MB', 'GB'];

/** The size with one decimal below ten. Empty without a known size. */
export function formatFileSize(bytes?: number): string {
  if (!bytes || bytes < 0 || !Number.isFinite(bytes)) return '';
  let value = bytes;
  let unit = 0;
  while (value >= 1024 && unit < UNITS.length - 1) {
    value /= 1024;
    unit += 1;
  }
  const rounded = unit === 0 || value >= 10 ? Math.round(value) : Math.round(value * 10) / 10;
  return `${rounded} ${UNITS[unit]}`;
}
