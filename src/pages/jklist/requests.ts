/*
 * Gives the interface list and its operations a common request function, error texts and dialogs.
 */
import { formPost } from '@/api/request'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { signedIn } from '@/utils/request/signed-in'

export const post = signedIn(formPost)

/** This page's loading and error texts for a request. */
export const texts = (refused: string, loading?: string) => ({ refused, loading, network: '网络错误' })

/**
 * Callers send their request only when the answer is truthy.
 */
export const showConfirmDialog = (title: string, message: string) =>
  confirmOperation({ variant: 'ios', maskClosable: true, title, message })

export const sayDone = (title: string) => showToast({ title, icon: 'success' })
