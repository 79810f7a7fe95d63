// What the app uses and the oldest engines lack (Android's WebView 92, iOS 16.4). Workers don't get these.

Object.hasOwn ??= (object, key) => Object.prototype.hasOwnProperty.call(object, key)

URL.canParse ??= (address, base) => {
  try {
    return Boolean(new URL(address, base))
  } catch {
    return false
  }
}

AbortSignal.timeout ??= delay => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), delay)
  return controller.signal
}

AbortSignal.prototype.throwIfAborted ??= function (this: AbortSignal) {
  if (this.aborted) throw new DOMException('Aborted', 'AbortError')
}

// styles/old-engines.css blocks touches by the attribute; blurring closes the keyboard.
if (!('inert' in HTMLElement.prototype)) {
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, inert: unknown) {
      if (this.toggleAttribute('inert', Boolean(inert)) && this.contains(document.activeElement))
        (document.activeElement as HTMLElement).blur()
    },
  })
}
