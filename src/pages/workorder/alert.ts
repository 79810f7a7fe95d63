import { confirmOperation, type OperationQuestion } from '@/platform/dialogs'

/** How these pages say what happened: a dialog with one button. */
export const showAlertMsg = (message: string, look: Pick<OperationQuestion, 'type' | 'title'> = {}) =>
  confirmOperation({
    variant: 'ios',
    title: '提示',
    message,
    confirmText: '我知道了',
    showCancel: false,
    maskClosable: true,
    ...look,
  })
