/** The web view hands the phone's own setting on, on Android and iOS alike. */
const dark = matchMedia('(prefers-color-scheme: dark)')

export const systemIsDark = () => dark.matches

export function onSystemThemeChange(listener: (dark: boolean) => void) {
  dark.addEventListener('change', ({ matches }) => listener(matches))
}
