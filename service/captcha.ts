/*
 * Sets slider puzzles and remembers which were solved. A challenge waits in `asked` for five
 * minutes; a right answer trades it for a token in `passed`, which holds for ten. `requireCaptcha`
 * then looks for that token under the same scene. Both maps belong to the world's store, so the
 * three steps share them.
 */
import type { CaptchaChallenge, CaptchaOperations } from '../src/api/captcha'
import { ok, refuse, type Area } from './handlers'
import { store, type World } from './world'

const MINUTE = 60_000

interface Asked { scene: string, until: number, challenge: CaptchaChallenge, answer: string | number }

export const captchas = store(() => ({
  /** The challenges that wait for an answer, oldest first. */
  asked: new Map<string, Asked>(),
  /** Passed captchas, by token. */
  passed: new Map<string, { scene: string, until: number }>(),
}))

const captchaKind = ({ config }: World) => Number(config.captcha?.open)

/** Refuses a request that must first pass a captcha: "user_login" is guarded by the switch `login`, and so on. */
export function requireCaptcha(world: World, scene: string, token: string | undefined) {
  // A missing setting becomes NaN, which is in neither list nor range, so no captcha is demanded.
  // Kinds other than 4 and 6 have the same effect.
  const type = captchaKind(world)
  const flag = scene.split('_')[1] as 'login' | 'reg' | 'czpass'
  if (![4, 6].includes(type) || !Number(world.config.captcha?.[flag])) return
  const passed = captchas(world).passed.get(token ?? '')
  // The optional chaining lets this one comparison cover an unknown token as well as a token
  // earned for another scene.
  if (passed?.scene !== scene || passed.until < Date.now()) refuse('请先完成安全验证', 2, { type })
}

export const captcha: Area<CaptchaOperations> = world => {
  const { asked, passed } = captchas(world)
  const { random } = world

  function puzzle(id: string) {
    const target = random.between(90, 280)
    // The decoy goes to the side with more room, at least 70 away from the target: a target of 200
    // allows 60 to 130, a target of 150 allows 220 to 288.
    const decoy = target > 185 ? random.between(60, target - 70) : random.between(target + 70, 288)
    const shape = random.between(0, 10)
    // Adding 1 to 10 modulo 11 can't come back to the same shape: shape 8 with 5 added gives 13 %
    // 11 = 2.
    const challenge: CaptchaChallenge = { mode: 'puzzle', challenge_id: id, target, shape_ok: shape, dual_hole: random.between(0, 1), decoy_x: decoy, shape_decoy: (shape + random.between(1, 10)) % 11 }
    return { challenge, answer: target }
  }

  return {
    local_captcha_challenge({ scene }) {
      const id = crypto.randomUUID()
      const made = puzzle(id)
      asked.set(id, { scene, until: Date.now() + 5 * MINUTE, ...made })
      return ok(made.challenge)
    },

    local_captcha_verify({ challenge_id, scene, move_x }) {
      const question = asked.get(challenge_id)
      // One try for each challenge.
      asked.delete(challenge_id)
      // The challenge is already gone from the map here, so a wrong scene or a late answer uses it
      // up too.
      if (question?.scene !== scene || question.until < Date.now()) return refuse('验证已过期，请重试')
      if (Math.abs(Number(move_x) - Number(question.answer)) > 8) refuse('拼图位置不正确，请重试')
      const token = crypto.randomUUID().replaceAll('-', '')
      passed.set(token, { scene, until: Date.now() + 10 * MINUTE })
      return ok(null, '验证成功', { token })
    },
  }
}
