/** On both Android and iOS the web view follows the phone's dark mode. */
const dark = matchMedia('(prefers-color-scheme: dark)')

export const systemIsDark = () => dark.matches

export function onSystemThemeChange(listener: (dark: boolean) => void) {
  dark.addEventListener('change', ({ matches }) => listener(matches))
}
