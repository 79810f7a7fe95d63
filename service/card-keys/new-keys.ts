/*
 * Makes the texts and records of new keys. keyText draws a text from the alphabet of a structure,
 * and newKey joins a given text and id with the form's fields into an unused record. Neither
 * stores anything or checks for duplicates; that is left to the caller.
 */
import {
  keyState,
  timeOptions,
  trialTimeOptions,
  typeOptions,
  type CardKeyRecord,
  type KeyStructure,
  type MadeKeyFields,
} from '../../src/api/keys/card-keys'
import type { DemoApp } from '../apps'
import { writeServiceTime } from '../../src/api/time'
import { refuse, type Received } from '../handlers'
import type { World } from '../world'

const UPPER = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'
const LOWER = UPPER.toLowerCase()
const DIGITS = '0123456789'
/**
 * Structures 8 and 9 have the same characters as 7 and 1 and differ only in being grouped by
 * keyText.
 */
const CHARACTERS: Record<KeyStructure, string> = {
  1: UPPER + LOWER + DIGITS,
  2: UPPER + LOWER,
  3: LOWER,
  4: UPPER,
  5: DIGITS,
  6: LOWER + DIGITS,
  7: UPPER + DIGITS,
  8: UPPER + DIGITS,
  9: UPPER + LOWER + DIGITS,
}

/** A random text; activation codes (8 and 9) are written in groups of five. */
export function keyText(random: World['random'], structure: KeyStructure, length: number) {
  const characters = CHARACTERS[structure] ?? refuse('卡密结构不正确')
  const text = Array.from({ length }, () => random.pick([...characters])).join('')
  // The lookahead keeps a hyphen from ending the text: 10 characters get one hyphen, 12 become
  // groups of 5, 5 and 2. The length counts no hyphens.
  return structure >= 8 ? text.replace(/.{5}(?=.)/g, '$&-') : text
}

/** What a key is worth, as the lists show it. */
function faceValue(
  { type, km_time, amount, min_time, max_time }: Partial<Received<MadeKeyFields>>,
  random: World['random'],
) {
  // These types have a fixed unit, so km_time is ignored: amount 3 of type single gives "3 次".
  const counted = { single: '次', vip: '天', fen: '积分' }[type ?? '']
  if (counted) return `${amount} ${counted}`
  // A custom range is drawn by position, so the order of timeOptions decides which units lie
  // between the two ends.
  const place = (unit?: string) => timeOptions.findIndex(({ value }) => value === unit)
  const unit =
    type === 'random'
      ? timeOptions[
          km_time === 'custom'
            ? random.between(place(min_time), place(max_time))
            : random.between(0, timeOptions.length - 1)
        ]
      : trialTimeOptions.find(({ value }) => value === km_time)
  if (!unit) refuse('时间单位不正确')
  // longuse has no number, so the amount is left out.
  return unit.value === 'longuse' ? unit.label : `${amount} ${unit.label}`
}

export function newKey(
  fields: Partial<Received<MadeKeyFields>>,
  given: { id: number; kami: string; app: DemoApp; private: string },
  random: World['random'],
): CardKeyRecord {
  const { label, value: type } = typeOptions.find(({ value }) => value === fields.type) ?? refuse('卡密类型不正确')
  // Takes the application object out, so that the record carries only its id and name.
  const { app, ...key } = given
  return {
    ...key,
    ...keyState('unused'),
    note: fields.note ?? '',
    user_nickname: fields.user_nickname ?? '',
    appid: app.id,
    appname: app.name,
    type,
    typename: label,
    value: faceValue(fields, random),
    uns: Number(fields.uns) || 1,
    km_change: 0,
    mac: '',
    user_ip: '',
    usetime: '',
    endtime: '',
    bind_mac: fields.bind_mac ?? '',
    pause_enabled: type === 'timed' ? 1 : 0,
    pause_status: 0,
    addtime: writeServiceTime(),
  }
}
