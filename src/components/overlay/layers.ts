/**
 * The z-index of each overlay. A page's own overlays are inside the page, so everything at the app's root covers them.
 */
export const LAYERS = {
  island: 900,
  sheet: 990,
  inputDialog: 1000,
  datePicker: 1010,
  slideConfirm: 1020,
  dangerVerify: 1030,
  loading: 1050,
  actionSheet: 1060,
  inputModal: 1070,
  preview: 1080,
  operationDialog: 1090,
  receipt: 1100,
  /** Toasts go above everything, so that errors can always be read. */
  toast: 1110,
} as const
