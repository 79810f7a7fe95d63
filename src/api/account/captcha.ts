import type { Operation } from '../operations'

/** The screen that a captcha is issued and checked for. */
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
  /** Adds a second hole as a decoy. */
  dual_hole?: boolean | number | string
  decoy_x?: number | string
  shape_decoy?: number | string
}

/** A picture with a code to copy or, with type 3, a question to answer. */
export interface GraphicChallenge {
  mode: 'graphic_slide'
  challenge_id: string
  image_type?: number | string
  /** Usable as an image's `src` as it is. */
  image_base64?: string
}

export type CaptchaChallenge = PuzzleChallenge | GraphicChallenge

export interface CaptchaAnswer {
  /** The operation's name is repeated in the body. */
  act: 'local_captcha_verify'
  challenge_id: string
  move_x: number
  duration_ms: number
  steps: number
  scene: CaptchaScene
  /** Puzzle only: the piece's shape, as received. */
  shape_index?: number | string
  /** Graphic captcha only: the typed code, and the length of the slider's track. */
  graphic_code?: string
  track_max?: number
}

export interface CaptchaOperations {
  local_captcha_challenge: Operation<{ scene: CaptchaScene; t: number }, CaptchaChallenge>
  /** The token proves a passed captcha; send it with the request that demanded one. */
  local_captcha_verify: Operation<CaptchaAnswer, null, { token: string }>
}
