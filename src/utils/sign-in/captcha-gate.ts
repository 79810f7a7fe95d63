import { computed, reactive, ref, shallowRef } from 'vue'
import { fetchAppConfig, type CaptchaConfig } from '@/api/system/app-config'
import type { CaptchaScene } from '@/api/account/captcha'
import { showToast } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues { captcha_config: CaptchaConfig }
}

const PUZZLE = 4
const GRAPHIC = 6

/** One record for the developer's and the reseller's pages. Without one there is no captcha. */
const captchaConfig = shallowRef(readCaptchaConfig())

function readCaptchaConfig(): CaptchaConfig {
  const stored: unknown = storage.get('captcha_config')
  return stored && typeof stored === 'object' ? stored : {}
}

/** Keeps the captcha settings of the public configuration; a configuration without them changes nothing. */
export function storeCaptchaConfig(config: CaptchaConfig | undefined) {
  if (!config || typeof config !== 'object') return
  captchaConfig.value = config
  storage.set('captcha_config', config)
}

/** Asks the service for the settings. Without an answer the stored ones stay in force. */
export async function refreshCaptchaConfig() {
  const config = await fetchAppConfig().catch(() => undefined)
  storeCaptchaConfig(config?.captcha)
}

/**
 * What a captcha can guard on a page: mailing a code, which goes on by itself once a captcha is passed; or sending the
 * form, which does so after the puzzle, but after the graphic code in the form waits for its button to be pressed.
 */
export type GuardedAction = 'sendCode' | 'submit'

export interface CaptchaGateOptions {
  /** The switch that guards this page. Without one, any captcha that the service uses guards it. */
  flag?: 'login' | 'reg' | 'czpass'
  scene: CaptchaScene
  /** Repeated after a passed captcha. A page gives those that it guards. */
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
  /** Goes along with every guarded request for as long as it is held. */
  const token = ref<string>()
  const puzzleOpen = ref(false)
  /** A spent graphic captcha is replaced by a new one. */
  const graphicRound = ref(0)
  let waiting: GuardedAction | undefined

  const mode = () => Number.parseInt(String(captchaConfig.value.open))
  const flagged = () => !flag || Number(captchaConfig.value[flag]) === 1

  /** Whether the next guarded request must first pass a captcha. */
  const need = () => [PUZZLE, GRAPHIC].includes(mode()) && flagged() && !token.value

  /** Shows the captcha; what waits for it is repeated once it is passed. */
  function open(action: GuardedAction) {
    waiting = action
    puzzleOpen.value = mode() !== GRAPHIC
    if (!puzzleOpen.value) showToast({ title: '请先完成图形验证' })
  }

  /** Deals with a reply that asks for a captcha, and tells whether it was one. */
  function demand({ code, type }: { code: number, type?: unknown }, action: GuardedAction) {
    if (code !== 2 || ![PUZZLE, GRAPHIC].includes(Number(type))) return false
    drop()
    storeCaptchaConfig({ ...captchaConfig.value, open: Number(type), ...flag && { [flag]: 1 } })
    open(action)
    return true
  }

  /** Forgets a passed captcha and what waits for one: the form starts afresh, or the service has used the token up. */
  function drop() {
    if (token.value) graphicRound.value++
    token.value = undefined
    waiting = undefined
    puzzleOpen.value = false
  }

  function pass(passed: string, inForm: boolean) {
    token.value = passed
    puzzleOpen.value = false
    // A page that only mails codes does so even when the captcha in its form is solved before the button is pressed.
    const action = waiting ?? (actions.submit ? undefined : 'sendCode')
    if (!action || (inForm && action === 'submit')) return
    waiting = undefined
    actions[action]?.()
  }

  /** The service has changed to the other kind of captcha. */
  function changeTo(kind: number) {
    puzzleOpen.value = false
    storeCaptchaConfig({ ...captchaConfig.value, open: kind, ...flag === 'czpass' && { czpass: 1 } })
    // Nobody is bothered with a puzzle before he has asked for something.
    if (waiting) open(waiting)
  }

  return reactive({
    token,
    need,
    open,
    demand,
    drop,
    /** For a page that wants the newest settings when it shows. */
    refresh: refreshCaptchaConfig,
    puzzle: computed(() => ({
      visible: puzzleOpen.value,
      scene,
      onSuccess: (passed: string) => pass(passed, false),
      onModeMismatch: () => changeTo(GRAPHIC),
      onClose: () => puzzleOpen.value = false,
    })),
    /** It stands in the form before it is needed; only a reset page keeps it for when it is. */
    graphic: computed(() => ({
      key: graphicRound.value,
      visible: mode() === GRAPHIC && (flag !== 'czpass' || flagged()),
      scene,
      onSuccess: (passed: string) => pass(passed, true),
      onModeMismatch: () => changeTo(PUZZLE),
    })),
  })
}

export type CaptchaGate = ReturnType<typeof useCaptchaGate>
