import { shallowRef } from 'vue'
import type { Sticker } from '@/api/community/chat'
import { isRecord, readList } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { emojis } from '@/utils/community/markup'

/** A built-in emoji's name, or a sticker. */
export type FavoriteEmoji = string | Sticker

declare module '@/platform/storage' {
  interface StoredValues {
    chat_favorite_emojis: FavoriteEmoji[]
  }
}

export const isImageEmoji = (entry: unknown): entry is Sticker =>
  isRecord(entry) && entry.type === 'image' && typeof entry.url === 'string' && entry.url !== ''
export const emojiKey = (entry: FavoriteEmoji) => (isImageEmoji(entry) ? entry.url : entry)

/** One list for all open chats. Every change starts from what is stored, so none writes an older copy over it. */
export const favoriteEmojis = shallowRef<FavoriteEmoji[]>([])
on('all-data-cleared', () => (favoriteEmojis.value = []))

export const loadFavoriteEmojis = () =>
  (favoriteEmojis.value = readList(storage.get('chat_favorite_emojis'), entry =>
    isImageEmoji(entry) || (typeof entry === 'string' && emojis.includes(entry)) ? entry : undefined,
  ))

function saveFavoriteEmojis(list: FavoriteEmoji[]) {
  storage.set('chat_favorite_emojis', (favoriteEmojis.value = list))
}

/** Tells whether it was new. */
export function addFavorite(entry: FavoriteEmoji) {
  const list = loadFavoriteEmojis()
  const isNew = !list.some(known => emojiKey(known) === emojiKey(entry))
  if (isNew) saveFavoriteEmojis([...list, entry])
  return isNew
}

export const removeFavorite = (entry: FavoriteEmoji) =>
  saveFavoriteEmojis(loadFavoriteEmojis().filter(known => emojiKey(known) !== emojiKey(entry)))

/** Keeps a message's picture, and says so in these words. */
export function keepAsSticker(url: string, title: string) {
  showToast(addFavorite({ type: 'image', url }) ? { title, icon: 'success' } : { title: '已在我的表情中' })
}
