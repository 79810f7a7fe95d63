/*
 * Knows which avatar frames exist, which of them an account owns and until when, and which one it
 * wears. Wardrobes are kept by uid; framesOf compares their end times with the clock at each
 * question, and wornFrame reads its result, so an expired frame disappears without any clean-up.
 */
import type { AvatarFrameOption } from '../../src/api/account/profile'
import { DAY_MS, serviceDay } from '../../src/api/time'
import { store, type Account, type World } from '../world'

/**
 * The code also has to be the name of an exported drawing, because the picture route looks it up
 * by the file name.
 */
export const FRAMES = [
  { code: 'orbit', name: '星轨' },
  { code: 'laurel', name: '金色桂冠' },
  { code: 'blossom', name: '春日樱' },
  { code: 'cloud', name: '云端漫步' },
  { code: 'cat', name: '橘猫' },
  { code: 'crown', name: '荣耀王冠' },
].map(frame => ({ ...frame, src: `/files/frames/${frame.code}.svg` }))

/** `until` says of each owned frame when it ends; Infinity is never. */
interface Wardrobe {
  worn: string
  until: Map<string, number>
}

/**
 * The first account of the world starts with three frames. In a world without accounts the key is
 * undefined, hence the key type.
 */
const wardrobes = store(
  ({ accounts: [developer] }) =>
    new Map<number | undefined, Wardrobe>([
      [
        developer?.uid,
        {
          worn: 'orbit',
          until: new Map([
            ['orbit', Infinity],
            ['laurel', Date.now() + 45 * DAY_MS],
            ['cloud', Infinity],
          ]),
        },
      ],
    ]),
)

export function wardrobeOf(world: World, { uid }: Pick<Account, 'uid'>) {
  const wardrobe = wardrobes(world).get(uid) ?? { worn: '', until: new Map<string, number>() }
  // Stored even when new, so that a change the caller makes to the returned object lasts.
  wardrobes(world).set(uid, wardrobe)
  return wardrobe
}

export function framesOf(world: World, account: Pick<Account, 'uid'>): AvatarFrameOption[] {
  const { worn, until } = wardrobeOf(world, account)
  return FRAMES.map(frame => {
    // A frame that was never owned ends at 0 and thus fails the same test as an expired one.
    const end = until.get(frame.code) ?? 0
    const owned = end > Date.now()
    const forever = end === Infinity
    // The worn code stays in the wardrobe after the frame ends, but `wearing` turns 0.
    return {
      ...frame,
      owned,
      forever,
      expire_text: owned && !forever ? serviceDay(end) : '',
      wearing: Number(owned && worn === frame.code),
    }
  })
}

/** The frame that somebody wears, while it is still his. */
export function wornFrame(world: World, account: Pick<Account, 'uid'>) {
  const frame = framesOf(world, account).find(({ wearing }) => wearing)
  return { current: frame?.code ?? '', current_src: frame?.src ?? '' }
}
