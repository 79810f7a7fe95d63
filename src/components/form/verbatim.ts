/** For fields that a program will read: no autocorrect, capitalisation or smart quotes. */
export const VERBATIM = { autocomplete: 'off', autocorrect: 'off', autocapitalize: 'none', spellcheck: false } as const
