import { qqPicture } from '@/utils/look/pictures'

export const DEFAULT_AVATAR = '/static/res/user.png'

/** The avatar for a URL or a QQ number. */
export function avatar(value: string, size: 100 | 240 = 100) {
  if (!value) return DEFAULT_AVATAR
  return /^(https?:\/)?\//.test(value) ? value : qqPicture(value, size)
}

export const avatarOf = (person: { avatar?: string; qq?: string }, size?: 100 | 240) =>
  avatar(person.avatar || person.qq || '', size)
