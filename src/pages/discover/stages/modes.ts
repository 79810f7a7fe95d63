import type { Component } from 'vue'
import type { ActivityGift } from '@/api/rewards/activities'
import BlindStage from './blind-stage.vue'
import EggStage from './egg-stage.vue'
import FlipStage from './flip-stage.vue'
import ScratchStage from './scratch-stage.vue'
import WheelStage from './wheel-stage.vue'

/** What a stage exposes. It is given the page's `draw`, and is made anew for each activity. */
export interface Stage {
  /** Called when the request is sent. `choice` is the card or egg that was tapped. */
  start: (choice?: number) => void
  /** Shows the service's answer, and ends when the user has seen it. */
  land: (prize: ActivityGift) => Promise<void>
  /** The draw has failed. */
  stop: () => void
}

export interface PlayMode {
  /** Sent as `play_mode`. */
  key: string
  title: string
  name: string
  stage: Component
  loadingText: string
  /** For a stage where nothing is "opened". */
  missText?: string
}

const playModeOptions: [PlayMode, ...PlayMode[]] = [
  { key: 'blind', title: '玩法1', name: '盲盒抽奖', stage: BlindStage, loadingText: '开启盲盒中...' },
  { key: 'flip', title: '玩法2', name: '翻牌抽奖', stage: FlipStage, loadingText: '翻牌开奖中...' },
  { key: 'wheel', title: '玩法3', name: '幸运大转盘', stage: WheelStage, loadingText: '转盘开奖中...' },
  {
    key: 'scratch',
    title: '玩法4',
    name: '刮刮乐',
    stage: ScratchStage,
    loadingText: '刮刮乐开奖中...',
    missText: '本次没有刮中奖，继续试试手气',
  },
  {
    key: 'egg',
    title: '玩法5',
    name: '砸金蛋',
    stage: EggStage,
    loadingText: '砸金蛋开奖中...',
    missText: '本次没有砸中奖，继续试试手气',
  },
]

/** The modes that an activity offers, and the one to play: the wanted one, else the first that it names. */
export function offeredModes(keys: readonly string[], wanted: string) {
  const named = keys.flatMap(key => playModeOptions.filter(mode => mode.key === key))
  const offered = playModeOptions.filter(mode => !named.length || named.includes(mode))
  return { offered, current: offered.find(({ key }) => key === wanted) ?? named[0] ?? playModeOptions[0] }
}
