const cloud =
  'M182 272A64 64 0 0 1 165.1 146.3A18 18 0 0 0 177.9 132.8A80 80 0 0 1 333.3 129.2A18 18 0 0 0 346.2 142A66 66 0 0 1 330 272H182Z'
const hole = 'M219 196a37 37 0 1 0 74 0a37 37 0 1 0 -74 0z'
const shaft = 'M231 262H281V320H316a21 21 0 0 1 0 42H281V386H330a21 21 0 0 1 0 42H255a24 24 0 0 1 -24 -24Z'

const defs = `<defs>
<linearGradient id="tile" x1=".1" y1="0" x2=".9" y2="1"><stop stop-color="#38a1ff"/><stop offset=".5" stop-color="#4f7bff"/><stop offset="1" stop-color="#7f4bff"/></linearGradient>
<radialGradient id="light" cx=".25" cy=".1" r=".9"><stop stop-color="#fff" stop-opacity=".25"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
<linearGradient id="mark" gradientUnits="userSpaceOnUse" x1="0" y1="70" x2="0" y2="430"><stop stop-color="#fff"/><stop offset="1" stop-color="#dde6ff"/></linearGradient>
</defs>`

const tile = (radius: number) =>
  `<rect width="512" height="512" rx="${radius}" fill="url(#tile)"/><rect width="512" height="512" rx="${radius}" fill="url(#light)"/>`
const key = `<g fill="url(#mark)" transform="translate(-14 -6) scale(1.055)"><path fill-rule="evenodd" d="${cloud}${hole}"/><path d="${shaft}"/></g>`
const svg = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512" viewBox="0 0 512 512">${defs}${content}</svg>`

/** Shrinks the content to a share of the picture, with its middle at a share of the height. */
const shrunk = (content: string, share: number, middle = 0.5) =>
  `<g transform="translate(256 ${512 * middle}) scale(${share}) translate(-256 -256)">${content}</g>`

const rounded = tile(116) + key

/** A key whose bow is a cloud, on the tile that is also the app's icon. */
export const logo = () => svg(rounded)

/** The logo as the phones want it. */
export const appIcon = {
  /** iOS rounds the corners itself. */
  square: svg(tile(0) + key),
  round: svg(tile(256) + shrunk(key, 0.9)),
  /** The layers of Android's adaptive icon, of which a launcher shows the middle two thirds. */
  background: svg(tile(0)),
  foreground: svg(shrunk(key, 0.6)),
}

/** The logo on a clear ground, for the launch screens. */
export const launchLogo = (share: number, middle?: number) => svg(shrunk(rounded, share, middle))
