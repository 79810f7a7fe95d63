import { computed, reactive, ref, shallowRef } from 'vue'
import { fetchAppConfig, type CaptchaConfig } from '@/api/system/app-config'
import type { CaptchaScene } from '@/api/account/captcha'
import { showToast } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    captcha_config: CaptchaConfig
  }
}

const PUZZLE = 4
const GRAPHIC = 6

/** Shared by the developer's and the reseller's pages. Empty means no captcha. */
const captchaConfig = shallowRef(readCaptchaConfig())

function readCaptchaConfig(): CaptchaConfig {
  const stored: unknown = storage.get('captcha_config')
  return stored && typeof stored === 'object' ? stored : {}
}

/** Stores the captcha settings from the public configuration; without any, the stored ones stay. */
export function storeCaptchaConfig(config: CaptchaConfig | undefined) {
  if (!config || typeof config !== 'object') return
  captchaConfig.value = config
  storage.set('captcha_config', config)
}

/** Reloads the settings; on failure the stored ones stay. */
export async function refreshCaptchaConfig() {
  const config = await fetchAppConfig().catch(() => undefined)
  storeCaptchaConfig(config?.captcha)
}

/**
 * What a captcha guards. 'sendCode' resumes by itself once the captcha is passed. 'submit' resumes after the puzzle,
 * but after the in-form graphic captcha the user presses the button again.
 */
export type GuardedAction = 'sendCode' | 'submit'

export interface CaptchaGateOptions {
  /** The setting that turns the captcha on for this page. Without it, any enabled captcha applies. */
  flag?: 'login' | 'reg' | 'czpass'
  scene: CaptchaScene
  /** The page's guarded actions, resumed after a passed captcha. */
  sendCode?: () => unknown
  submit?: () => unknown
}

/**
 * The captcha of a sign-in, registration or reset page.
 *
 *     const gate = useCaptchaGate({ flag: 'login', scene: 'user_login', sendCode, submit: login })
 *
 *     async function login() {
 *       if (gate.need()) return gate.open('submit')
 *       const reply = await actQueryPost('login', { …, local_captcha_token: gate.token })
 *       if (gate.demand(reply, 'submit')) return
 *       …
 *
 *     <GraphicSlideCaptcha v-bind="gate.graphic" />    in the form
 *     <SlideCaptcha v-bind="gate.puzzle" />            anywhere on the page
 */
export function useCaptchaGate({ flag, scene, ...actions }: CaptchaGateOptions) {
  /** Sent with every guarded request until it is dropped. */
  const token = ref<string>()
  const puzzleOpen = ref(false)
  /** Incremented to replace a solved graphic captcha. */
  const graphicRound = ref(0)
  let solved = false
  let waiting: GuardedAction | undefined

  const mode = () => Number.parseInt(String(captchaConfig.value.open))
  const flagged = () => !flag || Number(captchaConfig.value[flag]) === 1

  /** Whether the next guarded request must first pass a captcha. */
  const need = () => [PUZZLE, GRAPHIC].includes(mode()) && flagged() && !token.value

  function renewSolved() {
    if (solved) graphicRound.value++
    solved = false
  }

  /** Shows the captcha; `action` resumes once it is passed. */
  function open(action: GuardedAction) {
    waiting = action
    renewSolved()
    puzzleOpen.value = mode() !== GRAPHIC
    if (!puzzleOpen.value) showToast({ title: '请先完成图形验证' })
  }

  /** Handles a reply that demands a captcha; true if it did. */
  function demand({ code, type }: { code: number; type?: unknown }, action: GuardedAction) {
    if (code !== 2 || ![PUZZLE, GRAPHIC].includes(Number(type))) return false
    drop()
    storeCaptchaConfig({ ...captchaConfig.value, open: Number(type), ...(flag && { [flag]: 1 }) })
    open(action)
    return true
  }

  /** Forgets the token and the waiting action: the form was reset, or the service has used the token up. */
  function drop() {
    renewSolved()
    token.value = undefined
    waiting = undefined
    puzzleOpen.value = false
  }

  function pass(passed: string, inForm: boolean) {
    token.value = passed
    solved = inForm
    puzzleOpen.value = false
    // On a page that only mails codes, solving the in-form captcha sends the code without a button press.
    const action = waiting ?? (actions.submit ? undefined : 'sendCode')
    if (!action || (inForm && action === 'submit')) return
    waiting = undefined
    actions[action]?.()
  }

  /** The service has changed to the other kind of captcha. */
  function changeTo(kind: number) {
    puzzleOpen.value = false
    storeCaptchaConfig({ ...captchaConfig.value, open: kind, ...(flag === 'czpass' && { czpass: 1 }) })
    // Don't open the puzzle unless an action is waiting for it.
    if (waiting) open(waiting)
  }

  return reactive({
    /** Clearing only this keeps the solved captcha on the screen until the next one is needed. */
    token,
    need,
    open,
    demand,
    drop,
    /** For pages that reload the settings when they show. */
    refresh: refreshCaptchaConfig,
    puzzle: computed(() => ({
      visible: puzzleOpen.value,
      scene,
      onSuccess: (passed: string) => pass(passed, false),
      onModeMismatch: () => changeTo(GRAPHIC),
      onClose: () => (puzzleOpen.value = false),
    })),
    /** Shown in the form from the start; the reset page shows it only if its setting is on. */
    graphic: computed(() => ({
      key: graphicRound.value,
      visible: mode() === GRAPHIC && (flag !== 'czpass' || flagged()),
      optional: !actions.submit || !flagged(),
      scene,
      onSuccess: (passed: string) => pass(passed, true),
      onModeMismatch: () => changeTo(PUZZLE),
    })),
  })
}

export type CaptchaGate = ReturnType<typeof useCaptchaGate>
