import type { UploadFields } from '@/api/netdisk/netdisk'
import type { ApiReply, OperationName } from '@/api/operations'
import { readFields, readNumber, readText } from '@/api/read'
import { formPost, isErrorPage, upload } from '@/api/request'
import { TransportFailure } from '@/platform/http'
import { logMessage } from '@/platform/log'
import { pause } from '@/platform/pause'

const TIMEOUT_MS = 120_000

/** The speed is the average since the first slice, in bytes a second. */
export interface UploadProgress {
  percent: number
  bytes: number
  speed: number
}

/** `unsure`: the last request went unanswered, so the file may be stored all the same. */
export type UploadResult = { success: true } | { error: string; unsure: boolean }

class Failure extends Error {
  constructor(
    message: string,
    readonly unanswered = false,
  ) {
    super(message)
  }
}

async function dataOf<Name extends OperationName>(request: Promise<ApiReply<Name>>) {
  const reply = await request.catch(error => {
    throw new Failure(
      error instanceof TransportFailure && error.kind === 'timeout' ? '上传超时，请重试' : '网络错误，请重试',
      true,
    )
  })
  if (isErrorPage(reply)) throw new Failure(reply.msg || '服务器返回数据异常', true)
  if (reply.code !== 0) throw new Failure(reply.msg || '上传失败')
  return readFields(reply.data)
}

/** Sends a file slice by slice, never faster than the service allows. An upload that fails or is aborted is dropped there. */
export async function sendFile(
  file: File,
  fields: UploadFields,
  token: string,
  signal: AbortSignal,
  onProgress: (progress: UploadProgress) => void,
): Promise<UploadResult> {
  const options = { token, timeout: TIMEOUT_MS, strict: true }
  let upload_token = ''
  let finishing = false
  try {
    // Never aborted: only its answer names the upload that must then be dropped.
    const opened = await dataOf(
      formPost('netdisk_upload_init', { filename: file.name, filesize: file.size, ...fields }, options),
    )
    upload_token = readText(opened.upload_token)
    const chunkSize = Math.floor(readNumber(opened.chunk_size))
    const limit = readNumber(opened.upload_speed_kbps) * 1024
    if (!upload_token || chunkSize <= 0) throw new Failure('上传初始化参数异常')

    const started = performance.now()
    for (let offset = 0; offset < file.size;) {
      const end = Math.min(file.size, offset + chunkSize)
      const taken = await dataOf(
        upload(
          'netdisk_upload_chunk',
          file.slice(offset, end),
          { upload_token, offset },
          { ...options, signal, name: file.name },
        ),
      )
      if (readNumber(taken.offset) !== end) throw new Failure('分片偏移不一致，请重试')
      offset = end
      const passed = performance.now() - started
      onProgress({
        percent: Math.min(99, Math.floor((100 * offset) / file.size)),
        bytes: offset,
        speed: (offset / Math.max(1, passed)) * 1000,
      })
      if (limit > 0) await pause(Math.ceil((offset / limit) * 1000 - passed), signal)
    }
    if (signal.aborted) throw new Failure('上传已取消')
    finishing = true
    // Never aborted either: on a phone it would go out all the same, and only its answer tells whether the file is stored.
    await dataOf(formPost('netdisk_upload_finish', { upload_token }, options))
    return { success: true }
  } catch (error) {
    if (upload_token)
      formPost('netdisk_upload_cancel', { upload_token }, { token, timeout: 0 }).catch(failure =>
        logMessage('error', 'sendFile', failure),
      )
    return error instanceof Failure
      ? { error: error.message, unsure: finishing && error.unanswered }
      : { error: '上传失败', unsure: false }
  }
}
