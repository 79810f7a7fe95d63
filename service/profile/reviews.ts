import { store, type Account, type World } from '../world'

/**
 * Somebody looks at what others will see. In the demo a text that poses as the operator ("官方", "客服", "管理员") is
 * rejected; one with five digits in a row, and every picture, waits a few seconds; the rest passes at once.
 */
type Reviewed = 'name' | 'gxqm' | 'avatar'
interface Review {
  status: '' | 'pending' | 'rejected'
  reason: string
  pending: string
  due: number
}

const REVIEW_MS = 15_000
const none = (): Review => ({ status: '', reason: '', pending: '', due: 0 })

interface Profile {
  sex: number
  birthday: string
  rename_cards: number
  reviews: Record<Reviewed, Review>
}

const profiles = store(() => new Map<Account, Profile>())

/** What only its owner edits. Reviews that are due have passed. */
export function profileOf(world: World, account: Account) {
  const profile = profiles(world).get(account) ?? {
    sex: 0,
    birthday: '',
    rename_cards: 1,
    reviews: { name: none(), gxqm: none(), avatar: none() },
  }
  profiles(world).set(account, profile)
  for (const field of ['name', 'gxqm', 'avatar'] as const) {
    const { status, pending, due } = profile.reviews[field]
    if (status !== 'pending' || due > Date.now()) continue
    account[field] = pending
    profile.reviews[field] = none()
  }
  return profile
}

export function submitForReview(world: World, account: Account, field: Reviewed, value: string) {
  const review = (profileOf(world, account).reviews[field] = none())
  if (/官方|客服|管理员/.test(value)) Object.assign(review, { status: 'rejected', reason: '不能冒充官方身份' })
  else if (field === 'avatar' ? value : /\d{5}/.test(value))
    Object.assign(review, { status: 'pending', pending: value, due: Date.now() + REVIEW_MS })
  else account[field] = value
  return review
}
