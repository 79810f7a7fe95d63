/*
 * Maps picture paths to the functions that draw them, mostly for the chat's emoji. The table of
 * names is turned into paths when the module loads, and each icon passes through `emoji` and then
 * `flattened`. The mood scenes and three further emoji are written out by hand, because their
 * paths don't follow the pattern of the chat names.
 */
import { emoji, flattened } from '../drawings/glyphs.ts'
import * as mood from '../drawings/moods.ts'

/** The chat's names for its emoji, and the icon of each. */
const CHAT_EMOJI = {
  happy: 'grinning-face-with-smiling-eyes', laugh: 'face-with-tears-of-joy', heart: 'red-heart', ok: 'ok-hand',
  hello: 'hugging-face', wave: 'waving-hand', wink: 'winking-face', busy: 'technologist',
  calm: 'relieved-face', coo: 'dove', fast: 'high-voltage', hero: 'person-superhero',
  shout: 'megaphone', sleepy: 'yawning-face', joyful: 'partying-face', goodmood: 'smiling-face-with-smiling-eyes',
  surprise: 'face-with-open-mouth', amazed: 'astonished-face', shocked: 'face-screaming-in-fear', sad: 'loudly-crying-face',
  unwell: 'face-with-thermometer', heartbreak: 'broken-heart', angry: 'pouting-face', irritable: 'face-with-steam-from-nose',
  thinking: 'thinking-face', puzzled: 'confused-face', question: 'red-question-mark', huh: 'face-with-raised-eyebrow',
  really: 'face-with-monocle', serious: 'neutral-face', helpless: 'person-shrugging', speechless: 'expressionless-face',
  headache: 'confounded-face', frown: 'frowning-face', sweat: 'grinning-face-with-sweat', dizzy: 'face-with-spiral-eyes',
  hurt: 'face-with-head-bandage', puke: 'face-vomiting', disgusted: 'nauseated-face', demon: 'smiling-face-with-horns',
  clown: 'clown-face', thief: 'disguised-face', peek: 'face-with-peeking-eye', shh: 'shushing-face',
  hey: 'smirking-face', hehe: 'face-with-hand-over-mouth', wow: 'star-struck', whoops: 'grimacing-face',
  gotit: 'saluting-face', behave: 'slightly-smiling-face', obedient: 'folded-hands', reserved: 'smiling-face',
  shy: 'smiling-face-with-hearts', blushing: 'flushed-face', naughty: 'winking-face-with-tongue', showoff: 'cowboy-hat-face',
  cool: 'smiling-face-with-sunglasses', boy: 'boy', angel: 'smiling-face-with-halo', soul: 'ghost',
  magic: 'magic-wand', awesome: 'thumbs-up', moved: 'face-holding-back-tears', relaxed: 'hot-beverage',
  dozing: 'sleepy-face', sleep: 'sleeping-face', distracted: 'face-in-clouds', something: 'eyes',
  explode: 'exploding-head', strong: 'flexed-biceps', bodybuilding: 'person-lifting-weights', fitness: 'person-running',
  yoga: 'person-in-lotus-position', dance: 'woman-dancing', sing: 'microphone', music: 'musical-notes',
  study: 'books', cooking: 'cooking', cleaning: 'broom', service: 'bellhop-bell',
  photo: 'camera-with-flash', birthday: 'birthday-cake', gift: 'wrapped-gift', money: 'money-bag',
  hotdog: 'hot-dog', banana: 'banana', hungry: 'drooling-face', forreal: 'face-with-open-eyes-and-hand-over-mouth',
}

/**
 * A chat name becomes the file name, and its value only picks the icon: `happy` gives
 * `/static/res/emoji/happy.svg`, drawn from `grinning-face-with-smiling-eyes`. Changing the value
 * swaps the picture in place, while renaming the key moves the path and leaves requests for the
 * old one without an entry. `index.ts` spreads this object after `home`, so a path that stands in
 * both takes its drawing from here. The mood scenes live under `/static/res/ip/emoji/`, a
 * different folder, so no chat name can collide with them.
 */
export const community = {
  ...Object.fromEntries(Object.entries(CHAT_EMOJI).map(([name, icon]) => [`/static/res/emoji/${name}.svg`, flattened(emoji(icon))])),

  '/static/res/ip/emoji/p1.webp': mood.happy,
  '/static/res/ip/emoji/p2.webp': mood.calm,
  '/static/res/ip/emoji/p3.webp': mood.busy,
  '/static/res/ip/emoji/p4.webp': mood.chatty,
  '/static/res/ip/emoji/p5.webp': mood.charging,

  '/static/res/xc.svg': flattened(emoji('framed-picture')),
  '/static/res/xj.svg': flattened(emoji('camera')),
  '/static/res/hb.svg': flattened(emoji('red-envelope')),
}
