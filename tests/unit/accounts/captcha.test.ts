/*
 * Covers the two halves of the captcha: the arithmetic of the puzzle and slider, and the gate that
 * decides when a page needs a captcha and what it repeats afterwards. The gate reads the stored
 * configuration, so each test stores one before creating its gate. A test then opens the gate,
 * reports success through `onSuccess` and counts the calls of two shared mocks.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import {
  CAPTCHA_CLIP_PATHS,
  isAtEnd,
  measureDrop,
  measureSlide,
  readPuzzle,
} from '@/components/captcha/captcha-measures'
import { storeCaptchaConfig, useCaptchaGate, type CaptchaGateOptions } from '@/utils/sign-in/captcha-gate'

/**
 * Turns a clip path back into its index, so the cases can name shapes by number. A missing decoy
 * stays undefined instead of becoming -1.
 */
const shapeOf = (path: string | undefined) => (path === undefined ? undefined : CAPTCHA_CLIP_PATHS.indexOf(path))

// Positions are held between 0 and 288, so 999 gives 288 and -5 gives 0. Shape 10 is still known,
// 11 becomes 0. A decoy with the shape of the real hole moves on to the next one, 3 to 4, or the
// two couldn't be told apart.
test.each([
  ['one hole', { target: '120', shape_ok: '3' }, [120, 3]],
  ['a hole beyond the frame', { target: 999, shape_ok: 3 }, [288, 3]],
  ['an unknown shape', { target: 10, shape_ok: 11 }, [10, 0]],
  ['a decoy', { target: 120, shape_ok: 3, dual_hole: 1, decoy_x: 40, shape_decoy: 7 }, [120, 3, 40, 7]],
  [
    'a decoy of the same shape',
    { target: 120, shape_ok: 3, dual_hole: true, decoy_x: 40, shape_decoy: '3' },
    [120, 3, 40, 4],
  ],
  ['a decoy without a shape', { target: 120, shape_ok: 10, dual_hole: '1', decoy_x: -5 }, [120, 10, 0, 0]],
  ['a decoy that is switched off', { target: 120, shape_ok: 3, dual_hole: '0', decoy_x: 40, shape_decoy: 7 }, [120, 3]],
])('a puzzle with %s', (_name, challenge, [x, shape, decoyX, decoyShape]) => {
  const { target, decoy } = readPuzzle({ challenge_id: 'a', ...challenge })
  expect([target.x, shapeOf(target.shape), decoy?.x, shapeOf(decoy?.shape)]).toEqual([x, shape, decoyX, decoyShape])
})

test("a quick hit is not taken for a machine's; a miss is told as it was", () => {
  const quick = { duration: 90, steps: 2 }
  // The first argument is a share of the 288 px frame. 108 is 8 px from the hole at 100 and still
  // a hit, so its time and steps are raised; 109 is 9 px away, a miss, and keeps its 90 ms and 2
  // steps.
  expect(measureDrop(108 / 288, 100, quick)).toEqual({ move_x: 108, duration_ms: 360, steps: 6 })
  expect(measureDrop(109 / 288, 100, quick)).toEqual({ move_x: 109, duration_ms: 90, steps: 2 })
  expect(measureSlide({ travel: 270.6, duration: 50, steps: 2 })).toEqual({
    move_x: 271,
    track_max: 271,
    duration_ms: 200,
    steps: 3,
  })
})

// The tolerance at the end grows with the track: 22 px for 271, 16 px for 150. One pixel less
// doesn't count.
test.each([
  [271, 249, true],
  [271, 248, false],
  [150, 134, true],
  [150, 133, false],
])('a track of %i px ends at %i: %s', (travel, moved, reached) => {
  expect(isAtEnd({ travel, moved })).toBe(reached)
})

describe('the gate of', () => {
  const sendCode = vi.fn()
  const submit = vi.fn()
  beforeEach(() => vi.clearAllMocks())

  // `satisfies` checks the options but keeps the exact keys, so the table below can index the
  // pages by name. Registration has no code to send and reset has no form to submit.
  const pages = {
    login: { flag: 'login', scene: 'user_login', sendCode, submit },
    'quick sign-in': { scene: 'user_login', sendCode, submit },
    registration: { flag: 'reg', scene: 'user_reg', submit },
    reset: { flag: 'czpass', scene: 'user_czpass', sendCode },
  } satisfies Record<string, CaptchaGateOptions>
  const runs = () => ({ sendCode: sendCode.mock.calls.length, submit: submit.mock.calls.length })

  // Kind 4 repeats whatever waited for it. Kind 6 repeats the sending of a code but not a submit,
  // which is left to the user.
  test.each([
    // page, kind of captcha, what waited for it, what is repeated
    ['login', 4, 'submit', 'submit'],
    ['login', 4, 'sendCode', 'sendCode'],
    ['login', 6, 'submit', undefined],
    ['login', 6, 'sendCode', 'sendCode'],
    ['login', 6, undefined, undefined],
    ['quick sign-in', 4, 'submit', 'submit'],
    ['quick sign-in', 6, 'sendCode', 'sendCode'],
    ['registration', 4, 'submit', 'submit'],
    ['registration', 6, undefined, undefined],
    ['reset', 4, 'sendCode', 'sendCode'],
    // It has nothing but the code to send.
    ['reset', 6, undefined, 'sendCode'],
  ] as const)('%s with captcha %i, asked for %s, repeats %s', (name, open, waiting, repeated) => {
    storeCaptchaConfig({ open: String(open), login: 1, reg: '1', czpass: 1 })
    const gate = useCaptchaGate(pages[name])
    expect(gate.need()).toBe(true)
    // The puzzle appears when something opens it, whereas the graphic captcha is on the page from
    // the start, which the rows without a waiting action show.
    if (waiting) gate.open(waiting)
    expect(gate.puzzle.visible).toBe(open === 4)
    expect(gate.graphic.visible).toBe(open === 6)

    gate[open === 4 ? 'puzzle' : 'graphic'].onSuccess('passed')
    // Both counts are compared, so a wrong or doubled repeat fails as well as a missing one.
    expect(runs()).toEqual({ sendCode: Number(repeated === 'sendCode'), submit: Number(repeated === 'submit') })
    expect(gate).toMatchObject({ token: 'passed', puzzle: { visible: false } })
    expect(gate.need()).toBe(false)
  })

  test('a solved captcha whose token is used up stays until another is needed', () => {
    storeCaptchaConfig({ open: 6, czpass: 1 })
    const gate = useCaptchaGate(pages.reset)
    const { key } = gate.graphic
    gate.graphic.onSuccess('passed')
    gate.token = undefined
    expect(gate.graphic.key).toBe(key)
    gate.open('sendCode')
    // The first call finds a solved captcha without a token and replaces it through a new key. The
    // second finds that one still unsolved and must leave it, or the user would lose it while
    // typing.
    expect(gate.graphic.key).not.toBe(key)
    const renewed = gate.graphic.key
    gate.open('sendCode')
    expect(gate.graphic.key).toBe(renewed)
  })

  test('a page without its switch asks for nothing, until a reply does', () => {
    storeCaptchaConfig({ open: 6, login: 0, reg: 1, czpass: 0 })
    const gate = useCaptchaGate(pages.reset)
    expect([gate.need(), gate.graphic.visible]).toEqual([false, false])
    expect(useCaptchaGate(pages.login).graphic.visible).toBe(true)

    // Type 5 is not a captcha the gate knows, so the demand is declined. Type 4 is taken up: it
    // becomes the stored kind, turns on this page's switch and opens the puzzle.
    expect(gate.demand({ code: 2, type: 5 }, 'sendCode')).toBe(false)
    expect(gate.demand({ code: 2, type: 4 }, 'sendCode')).toBe(true)
    expect(gate.puzzle.visible).toBe(true)
    // The other pages' switches are left alone.
    expect(localStorage.getItem('captcha_config')).toBe(JSON.stringify({ open: 4, login: 0, reg: 1, czpass: 1 }))
  })

  test('a form that starts afresh repeats nothing for a late captcha', () => {
    storeCaptchaConfig({ open: 4, login: 1 })
    const gate = useCaptchaGate(pages.login)
    gate.open('submit')
    // Dropping forgets the waiting submit, so the success that follows has nothing to repeat.
    gate.drop()
    gate.puzzle.onSuccess('late')
    expect(runs()).toEqual({ sendCode: 0, submit: 0 })
  })
})
