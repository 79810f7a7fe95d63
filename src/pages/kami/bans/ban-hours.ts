/** Digits only: read as a whole number, "0.5" or an empty field would be 0, which is a ban for good. */
export const isBanHours = (typed: string) => /^\d+$/.test(typed.trim())
