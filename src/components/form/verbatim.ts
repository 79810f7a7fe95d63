/** For fields that a program will read: the phone's keyboard corrects nothing in them and curls no quotes. */
export const VERBATIM = { autocomplete: 'off', autocorrect: 'off', autocapitalize: 'none', spellcheck: false } as const
