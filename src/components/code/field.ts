/**
 * Code is typed into a text area. In Chromium, IME composition there takes time quadratic in the lines above the caret
 * (seconds at ten thousand), so a longer text gets a contenteditable element instead.
 */
const LONG_LINES = 120

export const outgrowsTextArea = (lineCount: number) => lineCount > LONG_LINES && navigator.userAgent.includes('Chrome/')

/** The interface of both kinds of field. */
export interface Field {
  listeners: object
  write: (text: string) => void
  /** Undefined while the caret is outside the field. */
  textBeforeCaret: () => string | undefined
  placeCaret: (place: number) => void
}

export const textAreaField = (area: HTMLTextAreaElement, changed: (text: string) => void): Field => ({
  listeners: { input: () => changed(area.value) },
  write(text) {
    if (area.value !== text) area.value = text
  },
  textBeforeCaret: () => area.value.slice(0, area.selectionStart),
  placeCaret: place => area.setSelectionRange(place, place),
})
