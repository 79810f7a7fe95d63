export function reportStats(_action: string, _content = '', _duration = 0) {}

/** Remembers a tap on an advertisement until the user is back. */
export function recordAdTap(_label: string) {}
