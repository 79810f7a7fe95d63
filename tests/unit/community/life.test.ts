/*
 * Lets twenty minutes pass in the community after a question, with a visit each minute, and looks
 * at which kinds of messages follow.
 */
import { expect, test, vi } from 'vitest'
import { communityOf, visit } from '../../../service/community'
import { World } from '../../../service/world'

test.each([false, true])('the regulars answer and act by themselves only in the demo: %s', lively => {
  vi.useFakeTimers()
  const world = Object.assign(new World(), { lively })
  const [community, me] = [communityOf(world), world.accounts[0]!]
  visit(world, me)
  const question = community.say(community.room, me, '有人吗')
  for (let minute = 0; minute < 20; minute++) {
    vi.advanceTimersByTime(60_000)
    visit(world, me)
  }
  const later = community.chats.flatMap(({ messages }) => messages).filter(({ id }) => id > question.id)
  // In the demo each of the five kinds has to occur at least once, and without it none may.
  expect(
    (['quote', 'packet', 'image', 'system', 'recalledBy'] as const).map(kind => later.some(message => message[kind])),
  ).toEqual(Array(5).fill(lively))
})
