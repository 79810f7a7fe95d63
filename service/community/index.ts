import { store, type Account, type World } from '../world'
import { demoCommunity } from './demo'
import { Life } from './life'

/** In tests all are quiet until asked: `community.say(community.room, community.person(30001), '你好')`. */
export const communityOf = store(demoCommunity)

const lifeOf = store(world => new Life(communityOf(world)))
const ONLINE_MS = 30_000

/** Somebody looks in: he counts as online, and the demo's regulars do what has become due. */
export function visit(world: World, account: Account) {
  const community = communityOf(world)
  community.standing(account).onlineUntil = Date.now() + ONLINE_MS
  if (world.lively) lifeOf(world).goOn()
  return community
}
