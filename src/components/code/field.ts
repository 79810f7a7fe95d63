/**
 * Code is typed into a text area. But in Chromium's, composing a letter takes a time that grows with the square of the lines
 * above it: seconds at ten thousand. There a long text gets an editable element instead.
 */
const LONG_LINES = 120

export const outgrowsTextArea = (lineCount: number) => lineCount > LONG_LINES && navigator.userAgent.includes('Chrome/')

/** What the two kinds have in common. */
export interface Field {
  listeners: object
  write: (text: string) => void
  /** Nothing while the caret is elsewhere. */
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
