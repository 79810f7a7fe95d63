export const MB = 1024 * 1024

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB']

/** "1.5 KB": at most two decimals, without trailing zeros. */
export function formatBytes(bytes: number) {
  const power = bytes >= 1 ? Math.min(UNITS.length - 1, Math.floor(Math.log2(bytes) / 10)) : 0
  return `${Number((bytes / 1024 ** power).toFixed(power ? 2 : 0))} ${UNITS[power]}`
}
