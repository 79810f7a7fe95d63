import { renderSVG } from 'uqr'

/** A QR code for the text, as an SVG data URL. */
export const drawQr = (text: string) => `data:image/svg+xml,${encodeURIComponent(renderSVG(text, { border: 2 }))}`
