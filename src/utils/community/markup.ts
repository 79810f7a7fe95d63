/** The built-in emoji, in the order of their panel. */
export const emojis: readonly string[] = [
  'happy', 'laugh', 'heart', 'ok', 'hello', 'wave', 'wink', 'busy', 'calm', 'coo', 'fast', 'hero', 'shout',
  'sleepy', 'joyful', 'goodmood', 'surprise', 'amazed', 'shocked', 'sad', 'unwell', 'heartbreak', 'angry', 'irritable', 'thinking', 'puzzled',
  'question', 'huh', 'really', 'serious', 'helpless', 'speechless', 'headache', 'frown', 'sweat', 'dizzy', 'hurt', 'puke', 'disgusted',
  'demon', 'clown', 'thief', 'peek', 'shh', 'hey', 'hehe', 'wow', 'whoops', 'gotit', 'behave', 'obedient', 'reserved',
  'shy', 'blushing', 'naughty', 'showoff', 'cool', 'boy', 'angel', 'soul', 'magic', 'awesome', 'moved', 'relaxed', 'dozing',
  'sleep', 'distracted', 'something', 'explode', 'strong', 'bodybuilding', 'fitness', 'yoga', 'dance', 'sing', 'music', 'study', 'cooking',
  'cleaning', 'service', 'photo', 'birthday', 'gift', 'money', 'hotdog', 'banana', 'hungry', 'forreal',
]

export const quickEmojis: readonly string[] = [
  'happy', 'laugh', 'heart', 'ok', 'hello', 'wave', 'wink', 'joyful', 'amazed', 'sad', 'angry', 'thinking', 'speechless',
  'cool', 'shy', 'moved', 'awesome', 'heartbreak', 'sleep', 'naughty', 'sweat', 'question', 'strong', 'angel', 'birthday',
]

export const localEmojiUrl = (name: string) => `/static/res/emoji/${encodeURIComponent(name)}.svg`

export type ChatMessageRun = { emoji: string } | { text: string, mention: boolean }

const mentionParts = (text: string) => text.split(/(@[^\s@]+)/).filter(Boolean).map(piece => ({ text: piece, mention: /^@[^\s@]+$/.test(piece) }))

/** Splits a message into text, mentions and "[emoji:happy]"; an unknown emoji stays text. */
export function contentParts(text = ''): ChatMessageRun[] {
  return text.split(/(\[emoji:[^[\]]+\])/).flatMap<ChatMessageRun>(piece => {
    const emoji = /^\[emoji:([^[\]]+)\]$/.exec(piece)?.[1] ?? ''
    return emojis.includes(emoji) ? { emoji } : mentionParts(piece)
  })
}

export const plainText = (text: string) => text.replace(/\[emoji:([^[\]]+)\]/g, '[$1]')
