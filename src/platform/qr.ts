import { renderSVG } from 'uqr'

/** A text as a square QR picture. */
export const drawQr = (text: string) => `data:image/svg+xml,${encodeURIComponent(renderSVG(text, { border: 2 }))}`
