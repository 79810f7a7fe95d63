import { reactive } from 'vue'
import { readFollowState, readProfile, type CommunityProfile, type FollowState } from '@/api/community/community'
import { jsonPost, queryGet, wentUnanswered } from '@/api/request'
import { showToast, whileLoading } from '@/platform/dialogs'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { needsData } from '@/utils/list/paged-list'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'

/** The follow request is a toggle, so all pages share one state: a stale button would do the opposite of its label. */
const known = reactive(new Map<string, FollowState>())
const knownSince = new Map<string, number>()
/** Members whose last toggle got no reply, until their state is reloaded. */
const doubtful = new Set<string>()
const keyOf = (uid: number) => `${storage.get('user_uid')} ${uid}`
on('all-data-cleared', () => {
  known.clear()
  knownSince.clear()
  doubtful.clear()
})

export const followStateOf = (uid: number): FollowState =>
  known.get(keyOf(uid)) ?? { is_following: false, is_friend: false }

/**
 * Call before sending a request. The returned function stores the reply's follow states, unless newer ones are known by
 * then.
 */
export function expectFollowStates() {
  const askedAt = performance.now()
  const viewer = storage.get('user_uid')
  return (uid: number, { is_following, is_friend }: FollowState) => {
    const key = keyOf(uid)
    if (viewer !== storage.get('user_uid') || askedAt < (knownSince.get(key) ?? 0)) return
    knownSince.set(key, askedAt)
    doubtful.delete(key)
    known.set(key, Object.assign(known.get(key) ?? {}, { is_following, is_friend }))
  }
}

/** Loads a member's profile and stores its follow state. */
export async function requestProfile(uid: number) {
  const note = expectFollowStates()
  const reply = await queryGet('chat_site', { uid })
  if (reply.code === 0 && reply.data) note(uid, readFollowState(reply.data))
  return reply
}

/** `requestProfile` for pages that can do without it: fails silently. */
export async function loadProfile(uid: number): Promise<CommunityProfile | undefined> {
  const reply = await requestProfile(uid).catch(() => undefined)
  return reply?.code === 0 && reply.data ? readProfile(reply.data) : undefined
}

const { running, once } = useOnce<number>()
export const isFollowBusy = (uid: number) => running.has(uid)

export function toggleFollow(uid: number, { refused = '操作失败', followed = '已关注' } = {}) {
  return once(uid, async () => {
    const key = keyOf(uid)
    const texts = { refused, network: '网络错误' }
    const wanted = !followStateOf(uid).is_following
    if (doubtful.has(key)) {
      if (!(await attempt(whileLoading(requestProfile(uid).then(needsData)), texts)) || key !== keyOf(uid)) return
      if (followStateOf(uid).is_following === wanted) return showToast({ title: wanted ? followed : '已取消关注' })
    }
    const request = jsonPost('chat_follow', { uid })
    const reply = await attempt(request, texts)
    if (key !== keyOf(uid)) return
    if (reply) {
      const state = readFollowState(reply.data)
      expectFollowStates()(uid, state)
      showToast({ title: reply.msg || (state.is_following ? followed : '已取消关注') })
    } else if (await wentUnanswered(request)) {
      // It may have succeeded anyway. Ignore replies already in flight, and reload the state.
      knownSince.set(key, performance.now())
      doubtful.add(key)
      await loadProfile(uid)
    }
  })
}
