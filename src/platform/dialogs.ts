import { emit } from './events'
import { pickPictures, type PickedPicture, type PictureSource } from './pictures'

/**
 * Dialogs for every page. Each call is sent as an event to the overlay host at the app's root and resolves exactly
 * once: a newer dialog of the same kind cancels the earlier one.
 */
export type ToastIcon = 'none' | 'success' | 'error' | 'fail' | 'refused' | 'loading'

export interface ToastRequest {
  title: string
  icon: ToastIcon
  duration: number
}
export interface LoadingRequest {
  title: string
  mask: boolean
}

/** A dialog that waits for the user's answer. */
export interface Question<Answer> {
  success: (answer: Answer) => void
  /** Nothing was chosen. */
  fail: () => void
}

export interface ModalRequest extends Question<string> {
  title: string
  content: string
  confirmText: string
  cancelText: string
  showCancel: boolean
  /** Shows a text field, with its own buttons. */
  editable: boolean
  placeholder: string
  value: string
}
export interface ModalResult {
  confirm: boolean
  cancel: boolean
  /** The typed text; empty when there was nothing to type, or on cancel. */
  content: string
}
export interface DialogDetailRow {
  label: string
  value: string | number
  /** Larger and in the accent colour, for amounts. */
  highlight?: boolean
  danger?: boolean
  /** For account names, transaction numbers and keys. */
  mono?: boolean
}
export interface OperationQuestion {
  type?: 'confirm' | 'success' | 'danger'
  title?: string
  message?: string
  details?: readonly DialogDetailRow[]
  warning?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  confirmDanger?: boolean
  maskClosable?: boolean
  /** Lets the system's back close a notice that has no cancel button. */
  backClosable?: boolean
  /** "ios" is the flat look: no icon, thin lines between the buttons. */
  variant?: 'default' | 'ios'
}
export interface OperationRequest extends Question<void> {
  question: OperationQuestion
  run?: () => Promise<unknown>
}
export interface ActionSheetRequest extends Question<number> {
  itemList: string[]
  itemColor: string
  title: string
  current?: number
}
export interface PreviewRequest {
  urls: string[]
  current: number | string
  loop: boolean
  save?: (url: string) => unknown
}
export interface DatePickerRequest extends Question<string> {
  mode: 'date' | 'time'
  value: string
  title: string
  startYear: number
  /** 0 means 2099. */
  endYear: number
  maskClosable: boolean
}

declare module './events' {
  interface AppEvents {
    'ios-toast-show': ToastRequest
    'ios-loading-show': LoadingRequest
    'ios-loading-hide': LoadingRequest
    'ios-modal-show': ModalRequest
    'operation-dialog-show': OperationRequest
    'ios-actionsheet-show': ActionSheetRequest
    'ios-previewimage-show': PreviewRequest
    'ios-datepicker-show': DatePickerRequest
  }
}

/** Without an icon, the toast's style is guessed from its text. */
export function showToast({ title, icon = 'none', duration = 1500 }: Partial<ToastRequest>) {
  if (title) emit('ios-toast-show', { title, icon, duration })
}

/** A toast for what failed or was refused. It never looks like a success, even when its text says "已完成". */
export const showFailure = (title: string, duration?: number) => showToast({ title, icon: 'refused', duration })

/** Blocks input until the returned function is called or the page changes. */
export function showLoading({ title = '加载中...', mask = true }: Partial<LoadingRequest> = {}) {
  const request = { title, mask }
  emit('ios-loading-show', request)
  return () => emit('ios-loading-hide', request)
}

/** Shows the loading layer until the work has ended, whether it succeeds or fails. */
export const whileLoading = <Result>(work: Promise<Result>, title?: string) => work.finally(showLoading({ title }))

type ModalOptions = Partial<Omit<ModalRequest, keyof Question<string>>>

export function showModal({
  title = '提示',
  content = '',
  confirmText = '确定',
  cancelText = '取消',
  showCancel = true,
  editable = false,
  placeholder = '',
  value = '',
}: ModalOptions) {
  return new Promise<ModalResult>(resolve =>
    emit('ios-modal-show', {
      title,
      content,
      confirmText,
      cancelText,
      showCancel,
      editable,
      placeholder,
      value,
      success: text => resolve({ confirm: true, cancel: false, content: text }),
      fail: () => resolve({ confirm: false, cancel: true, content: '' }),
    }),
  )
}

/** True when the user confirms. */
export const confirm = async (content: string, options: ModalOptions = {}) =>
  (await showModal({ ...options, content })).confirm

/**
 * A confirmation with details and a warning; true when the user confirms. With `run`, the dialog stays open and busy
 * while it runs, and stays open for a retry if it returns nothing.
 */
export function confirmOperation(question: OperationQuestion, run?: () => Promise<unknown>) {
  return new Promise<boolean>(resolve =>
    emit('operation-dialog-show', { question, run, success: () => resolve(true), fail: () => resolve(false) }),
  )
}

/** The flat-style confirmation for something that can't be undone. */
export const dangerQuestion = (title: string, message: string, confirmText = '确认删除'): OperationQuestion => ({
  type: 'danger',
  variant: 'ios',
  confirmDanger: true,
  title,
  message,
  confirmText,
})

/** Resolves to the chosen index, or undefined on cancel. */
export function showActionSheet(itemList: readonly string[], { title = '', itemColor = '', current = -1 } = {}) {
  return new Promise<number | undefined>(resolve =>
    emit('ios-actionsheet-show', {
      itemList: [...itemList],
      itemColor,
      title,
      current,
      success: resolve,
      fail: () => resolve(undefined),
    }),
  )
}

type DateOptions = Partial<Omit<DatePickerRequest, keyof Question<string>>>

/** Resolves to "2026-02-28", or undefined on cancel. */
export function showDatePicker({
  mode = 'date',
  value = '',
  title = '',
  startYear = 2020,
  endYear = 0,
  maskClosable = true,
}: DateOptions = {}) {
  return new Promise<string | undefined>(resolve =>
    emit('ios-datepicker-show', {
      mode,
      value,
      title,
      startYear,
      endYear,
      maskClosable,
      success: resolve,
      fail: () => resolve(undefined),
    }),
  )
}

/** Resolves to "07:05", or undefined on cancel. */
export const showTimePicker = (options: DateOptions = {}) => showDatePicker({ ...options, mode: 'time' })

/** With `save`, the preview shows a button to save the picture. */
export function previewImage(
  urls: string[],
  current: number | string = 0,
  { loop = true, save }: Partial<Pick<PreviewRequest, 'loop' | 'save'>> = {},
) {
  if (urls.length) emit('ios-previewimage-show', { urls, current, loop, save })
}

/** Lets the user take or choose pictures; empty on cancel. A single source opens directly. */
export async function chooseImage({ count = 9, sourceType = ['camera', 'album'] as PictureSource[] } = {}): Promise<
  PickedPicture[]
> {
  let [source] = sourceType
  if (sourceType.length > 1) {
    const chosen = await showActionSheet(['拍照', '从相册选择'], { title: '上传图片' })
    if (chosen === undefined) return []
    source = chosen === 0 ? 'camera' : 'album'
  }
  return pickPictures(source ?? 'album', count)
}
