import type { CaptchaAnswer, CaptchaChallenge, CaptchaScene } from '@/api/account/captcha'
import { actQueryPost, queryGet } from '@/api/request'
import { TransportFailure } from '@/platform/http'

/** The scene and endpoint of a captcha's requests. */
export interface CaptchaPlace {
  scene: CaptchaScene
  /** A URL to use instead of the main API. */
  apiBase?: string
}

const options = ({ apiBase }: CaptchaPlace) => ({ url: apiBase || undefined, token: false, timeout: 12_000 }) as const

/** Props shared by both captcha widgets. */
export interface CaptchaProps extends Partial<CaptchaPlace> {
  visible?: boolean
}

/** A widget's error messages for a challenge that failed to load. */
export interface LoadingProblems {
  timeout: string
  network: string
  broken: string
  refused: string
}

/** A new challenge, or an error message. */
export async function fetchChallenge(
  place: CaptchaPlace,
  problems: LoadingProblems,
): Promise<CaptchaChallenge | string> {
  try {
    const { code, msg, data } = await queryGet(
      'local_captcha_challenge',
      { scene: place.scene, t: Date.now() },
      options(place),
    )
    if (code === 0 && data) return data
    return Number.isNaN(code) ? problems.broken : msg || problems.refused
  } catch (error) {
    return error instanceof TransportFailure && error.kind === 'timeout' ? problems.timeout : problems.network
  }
}

/** Resolves to a token on success, only a message on refusal, and undefined when no reply came. */
export async function sendAnswer(
  place: CaptchaPlace,
  answer: Omit<CaptchaAnswer, 'act' | 'scene'>,
): Promise<{ token?: string; msg: string } | undefined> {
  try {
    const { code, msg, token } = await actQueryPost(
      'local_captcha_verify',
      { act: 'local_captcha_verify', ...answer, scene: place.scene },
      options(place),
    )
    return { msg, token: code === 0 ? token : undefined }
  } catch {
    return undefined
  }
}
