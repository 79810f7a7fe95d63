import type { Operation } from '../operations'

/** Which screen a captcha is made and judged for. */
export type CaptchaScene = 'user_login' | 'user_reg' | 'user_czpass' | 'agent_login' | 'agent_reg' | 'agent_czpass'

/** A shaped hole in a picture; lengths are in units of a frame 340 wide and 200 high. */
export interface PuzzleChallenge {
  mode?: 'puzzle'
  /** Also the seed of the picture. */
  challenge_id: string
  /** The left edge of the hole that the piece belongs in. */
  target: number | string
  /** Indexes of `CAPTCHA_CLIP_PATHS`. */
  shape_ok: number | string
  /** A second hole leads astray. */
  dual_hole?: boolean | number | string
  decoy_x?: number | string
  shape_decoy?: number | string
}

/** A picture with a code to copy or, with type 3, a question to answer. */
export interface GraphicChallenge {
  mode: 'graphic_slide'
  challenge_id: string
  image_type?: number | string
  /** A complete picture source. */
  image_base64?: string
}

export type CaptchaChallenge = PuzzleChallenge | GraphicChallenge

export interface CaptchaAnswer {
  /** The name also stands in the body. */
  act: 'local_captcha_verify'
  challenge_id: string
  move_x: number
  duration_ms: number
  steps: number
  scene: CaptchaScene
  /** Of a puzzle: the shape of the piece, as it was received. */
  shape_index?: number | string
  /** Of a graphic code: what was typed, and how far the thumb can go. */
  graphic_code?: string
  track_max?: number
}

export interface CaptchaOperations {
  local_captcha_challenge: Operation<{ scene: CaptchaScene, t: number }, CaptchaChallenge>
  /** The token proves the passed captcha: it goes along with the request that asked for it. */
  local_captcha_verify: Operation<CaptchaAnswer, null, { token: string }>
}
