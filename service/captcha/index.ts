/*
 * Sets captchas of two kinds, a slider puzzle or a picture with a code, and exchanges right
 * answers for tokens. The maker of a question also supplies its `isRight` test, so verification
 * needn't know the kind. Questions wait in `asked` for five minutes, tokens count in `passed` for
 * ten, and `requireCaptcha` checks a token against the scene in which it was earned.
 */
import type { CaptchaAnswer, CaptchaChallenge, CaptchaOperations } from '../../src/api/account/captcha'
import { writtenCode } from './pictures'
import { ok, refuse, type Area, type Received } from '../handlers'
import { store, type World } from '../world'

const MINUTE = 60_000

/**
 * `challenge` is the part sent to the client. `isRight` and `solution` stay in the store beside
 * it.
 */
interface Question {
  challenge: CaptchaChallenge
  isRight: (answer: Received<CaptchaAnswer>) => boolean
  /** What tests answer. */
  solution: string
}

export const captchas = store(() => ({
  /** The challenges that wait for an answer, oldest first. */
  asked: new Map<string, Question & { scene: string; until: number }>(),
  /** Passed captchas, by token. */
  passed: new Map<string, { scene: string; until: number }>(),
}))

const captchaKind = ({ config }: World) => Number(config.captcha?.open)

/** Refuses a request that must first pass a captcha: "user_login" is guarded by the switch `login`, and so on. */
export function requireCaptcha(world: World, scene: string, token: string | undefined) {
  const type = captchaKind(world)
  const flag = scene.split('_')[1] as 'login' | 'reg' | 'czpass'
  // An unset kind turns into NaN and falls outside the list, so the request goes through, as it
  // does when the scene's own switch is 0 or absent.
  if (![4, 6].includes(type) || !Number(world.config.captcha?.[flag])) return
  const passed = captchas(world).passed.get(token ?? '')
  if (passed?.scene !== scene || passed.until < Date.now()) refuse('请先完成安全验证', 2, { type })
}

/** Letters that nobody takes for another. */
const LETTERS = [...'ACDEFHJKLMNPRTUVWXY3479']

export const captcha: Area<CaptchaOperations> = world => {
  const { asked, passed } = captchas(world)
  const { random } = world

  function puzzle(challenge_id: string): Question {
    const target = random.between(90, 280)
    // Keeps the false hole at least 70 from the true one, on the roomier side: target 250 leaves
    // 60 to 180, target 100 leaves 170 to 288. The tolerance of 8 can't reach it.
    const decoy_x = target > 185 ? random.between(60, target - 70) : random.between(target + 70, 288)
    const shape_ok = random.between(0, 10)
    // The offset of 1 to 10 is less than the 11 shapes, so the decoy differs from the right shape:
    // 9 plus 4 gives 13 % 11 = 2.
    const shape_decoy = (shape_ok + random.between(1, 10)) % 11
    return {
      challenge: {
        mode: 'puzzle',
        challenge_id,
        target,
        shape_ok,
        dual_hole: random.between(0, 1),
        decoy_x,
        shape_decoy,
      },
      // Position and shape must both fit. For a target of 200, positions from 192 to 208 count; a
      // `move_x` that is no number gives NaN, and the comparison fails.
      isRight: ({ move_x, shape_index }) => Math.abs(Number(move_x) - target) <= 8 && Number(shape_index) === shape_ok,
      solution: String(target),
    }
  }

  /** Letters to copy or, now and then, a sum to do. */
  function graphicCode(challenge_id: string): Question {
    const [a, b] = [random.between(2, 9), random.between(2, 9)]
    const isSum = random.between(1, 4) === 1
    // A sum has different text and solution: 3 and 8 give "3+8=?" and "11". For letters, `fill`
    // puts the same string in both places, so the picture and the expected answer agree.
    const [text, solution] = isSum
      ? [`${a}+${b}=?`, String(a + b)]
      : Array(2).fill(Array.from({ length: 4 }, () => random.pick(LETTERS)).join(''))
    // `btoa` throws on characters beyond Latin-1, so `writtenCode` and the text given to it must
    // stay within that range.
    return {
      challenge: {
        mode: 'graphic_slide',
        challenge_id,
        image_type: isSum ? 3 : 2,
        image_base64: `data:image/svg+xml;base64,${btoa(writtenCode(text, random))}`,
      },
      // Case and outer spaces don't matter, because `LETTERS` has capitals and digits alone. The
      // slider must also have reached nine tenths of `track_max`, 270 for 300.
      isRight: ({ graphic_code, move_x, track_max }) =>
        graphic_code?.trim().toUpperCase() === solution && Number(move_x) >= Number(track_max) * 0.9,
      solution,
    }
  }

  return {
    local_captcha_challenge({ scene }) {
      const id = crypto.randomUUID()
      // Kind 6 gets the picture code; other values fall back to the puzzle.
      const question = captchaKind(world) === 6 ? graphicCode(id) : puzzle(id)
      asked.set(id, { ...question, scene, until: Date.now() + 5 * MINUTE })
      return ok(question.challenge)
    },

    local_captcha_verify(answer) {
      const question = asked.get(answer.challenge_id)
      // One try for each challenge.
      asked.delete(answer.challenge_id)
      // The scene is stored with the question, so an answer sent for another scene fails like an
      // unknown or late one, and the question is spent.
      if (question?.scene !== answer.scene || question.until < Date.now()) return refuse('验证已过期，请重试')
      if (Number(answer.duration_ms) < 200 || Number(answer.steps) < 3) refuse('操作过快，请重试')
      if (!question.isRight(answer))
        refuse(question.challenge.mode === 'graphic_slide' ? '图形验证码不正确' : '拼图位置不正确，请重试')
      const token = crypto.randomUUID().replaceAll('-', '')
      passed.set(token, { scene: answer.scene, until: Date.now() + 10 * MINUTE })
      return ok(null, '验证成功', { token })
    },
  }
}
