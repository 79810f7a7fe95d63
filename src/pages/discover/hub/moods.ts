export const MOODS = [
  { value: '开心', icon: '/static/res/ip/emoji/p1.webp' },
  { value: '平静', icon: '/static/res/ip/emoji/p2.webp' },
  { value: '忙碌', icon: '/static/res/ip/emoji/p3.webp' },
  { value: '想聊天', icon: '/static/res/ip/emoji/p4.webp' },
  { value: '充电中', icon: '/static/res/ip/emoji/p5.webp' },
] as const

export const moodIcon = (mood: string) => (MOODS.find(({ value }) => value === mood) ?? MOODS[0]).icon
