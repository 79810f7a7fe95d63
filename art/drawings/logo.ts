const cloud = 'M160 356C112 356 76 321 76 276C76 236 104 204 142 197C155 146 200 112 253 112C314 112 363 156 371 214C409 220 436 250 436 286C436 325 405 356 366 356Z'
const keyhole = 'M256 196a36 36 0 0 1 18 67.200l12 52.800a8 8 0 0 1 -8 10h-44a8 8 0 0 1 -8 -10l12 -52.800a36 36 0 0 1 18 -67.200z'

/** A cloud with a keyhole, on the tile that is also the app's icon. */
export const logo = () => `
<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512" viewBox="0 0 512 512">
<defs><linearGradient id="tile" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#3b9bff"/><stop offset="1" stop-color="#7c4dff"/></linearGradient></defs>
<rect width="512" height="512" rx="116" fill="url(#tile)"/>
<path fill="#fff" fill-rule="evenodd" d="${cloud}${keyhole}"/>
</svg>`
