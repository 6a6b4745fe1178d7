const units = ['B', 'KB', 'MB', 'GB'] as const;

/** 512 B, 1.5 KB, 20 MB: one decimal below ten, none above. */
export function formatFileSize(bytes: number): string {
  let size = bytes;
  let unit = 0;
  while (size >= 1024 && unit < units.length - 1) {
    size /= 1024;
    unit++;
  }
  return `${size.toFixed(unit > 0 && size < 10 ? 1 : 0)} ${units[unit]}`;
}
