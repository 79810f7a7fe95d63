/*
 * Checks that a dangerous request in plain words changes nothing until it is confirmed. `answer`
 * only returns an action for review and leaves a prepared step on the desk; running that step
 * makes the change.
 */
import { expect, test } from 'vitest'
import { readFields } from '@/api/read'
import { checkAction } from '@/pages/ai-assistant/actions/check'
import { createService } from '../../../service'
import { appsOf, binnedAppsOf } from '../../../service/apps/store'
import { answer } from '../../../service/assistant/answers'
import { deskOf } from '../../../service/assistant/state'
import { checkinFigures } from '../../../service/rewards/check-in-book'

// The numbers are the changes in own apps, binned apps and the check-in total. Restoring gives 1,
// −1, 0, as an app moves from the bin to the list.
test.each([
  ['把批量工具箱转让给 second', [-1, 0, 0]],
  ['恢复签到脚本', [1, -1, 0]],
  ['永久删除旧版影音助手', [0, -1, 0]],
  ['清空回收站', [0, -3, 0]],
  ['帮我签到', [0, 0, 1]],
])('%s waits for a card and a ticket', (text, changes) => {
  const { world } = createService()
  const account = world.accounts[0]!
  const desk = deskOf(world, account)
  desk.permissions.ai_dangerous_action_enabled = true
  const figures = () => [
    appsOf(world, account).length,
    binnedAppsOf(world, account).length,
    checkinFigures(world, account).total,
  ]
  const before = figures()

  expect(checkAction(readFields(answer({ text, world, account, desk }).client_actions?.[0]))).toMatchObject({
    kind: 'review',
    review: { dangerous: true },
  })
  expect(figures()).toEqual(before)
  for (const { run } of desk.prepared.values()) run()
  expect(figures().map((figure, place) => figure - before[place]!)).toEqual(changes)
})
