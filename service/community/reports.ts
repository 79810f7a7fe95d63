/*
 * Takes reports against a person, with a reason, screenshots and chat messages as evidence. A
 * client reads the config, browses the target's messages, uploads screenshots one at a time and
 * then submits ids of both. Uploads wait as loose attachments, bound to the reporter and the
 * target, until a report takes them or the reporter releases them. Submitting looks everything up
 * again by id and checks it before anything is changed.
 */
import { readJson, readList, readNumber } from '../../src/api/read'
import {
  readEvidence,
  type EvidenceMessage,
  type MessageRef,
  type ReportOperations,
  type ReportType,
} from '../../src/api/community/reports'
import { writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { store } from '../world'
import { keepPicture } from './files'
import { communityOf } from './index'
import type { Person } from './model'

/**
 * The rules say for each type whether text, pictures and chat messages are required, optional or
 * hidden.
 */
const TYPES: ReportType[] = [
  { id: 1, name: '辱骂骚扰', text_rule: 'optional', image_rule: 'optional', chat_rule: 'required' },
  { id: 2, name: '广告引流', text_rule: 'optional', image_rule: 'optional', chat_rule: 'optional' },
  { id: 3, name: '欺诈骗钱', text_rule: 'required', image_rule: 'required', chat_rule: 'optional' },
  { id: 4, name: '资料违规', text_rule: 'hidden', image_rule: 'required', chat_rule: 'hidden' },
  { id: 5, name: '其他问题', text_rule: 'required', image_rule: 'optional', chat_rule: 'hidden' },
]
/**
 * Clients get these limits from `report_config`; the checks below use the same object.
 * `image_size` is in bytes, 5 MB.
 */
const LIMITS = { text_length: 200, image_count: 3, image_size: 5 * 1024 * 1024, chat_count: 5 }

/** An attachment is loose until it is released or a report takes it. */
export const reportsOf = store(() => ({
  attachments: [] as { by: Person; target: Person; url: string; loose: boolean }[],
  filed: [] as {
    by: Person
    target: Person
    type: ReportType
    reason: string
    pictures: string[]
    /**
     * These are copies made at submission, so a message recalled later stays in the report.
     */
    messages: EvidenceMessage[]
  }[],
}))

export const reports: Area<ReportOperations> = world => {
  const typeOf = (id: string) => TYPES.find(type => type.id === Number(id)) ?? refuse('请选择有效的违规类型')

  function targetOf(by: Person, uid: string) {
    const target = communityOf(world).person(uid)
    return target === by ? refuse('不能举报自己') : target
  }

  // An id is the place in the list plus one: the first upload gets 1 and sits at index 0. Entries
  // must therefore never be removed or moved. Somebody else's attachment, or one for another
  // target, is answered like a missing one.
  function ownAttachment(by: Person, target: Person, id: unknown) {
    const attachment = reportsOf(world).attachments[Number(id) - 1]
    return attachment?.by === by && attachment.target === target ? attachment : refuse('截图不存在')
  }

  /** What the target said in one chat, newest first. */
  function evidence(by: Person, target: Person, { source, group_id }: Omit<MessageRef, 'id'>): EvidenceMessage[] {
    // The reporter must be able to see the chat himself: `groupOf` refuses anyone who isn't a
    // member.
    const community = communityOf(world)
    const chat =
      source === 'public'
        ? community.room
        : source === 'group'
          ? community.groupOf(by, group_id)
          : community.direct(by, target)
    // `filter` makes a new array, so `reverse` leaves the chat's own order alone.
    return chat.messages
      .filter(({ from, system, recalledBy }) => from === target && !system && !recalledBy)
      .reverse()
      .map(({ id, content, time, image, sticker, packet }) => ({
        id,
        source,
        group_id,
        content,
        addtime: writeServiceTime(time),
        type: packet ? 'red_packet' : sticker ? 'emoji' : image ? 'image' : 'text',
        selectable: !packet && !sticker,
        unsupported_reason: packet ? '红包消息不能作为证据' : '',
      }))
  }

  return {
    report_config({ target_uid }, { account }) {
      targetOf(account, target_uid)
      return ok({ enabled: 1, types: TYPES, limits: LIMITS })
    },

    report_evidence(fields, { account }) {
      const target = targetOf(account, fields.target_uid)
      const place = readEvidence(fields)
      // The group source without a group id asks for a choice first: the answer is then the groups
      // that both people belong to, not messages.
      if (place.source !== 'group' || place.group_id) return ok(pageOf(evidence(account, target, place), fields))
      const { list, has_more } = pageOf(
        communityOf(world).groups.filter(group => group.admits(account) && group.admits(target)),
        fields,
      )
      return ok({ groups: list.map(({ id, name }) => ({ id, name })), has_more })
    },

    async report_upload({ target_uid, type_id }, { account, file }) {
      const target = targetOf(account, target_uid)
      // Type and size are checked before the picture is kept, so a refused upload stores nothing.
      if (typeOf(type_id).image_rule === 'hidden') refuse('该类型无需截图')
      if (file && file.size > LIMITS.image_size) refuse('图片超过当前大小限制')
      const url = await keepPicture(world, file)
      // `push` returns the new length, which is the id that `ownAttachment` expects.
      return ok({ attachment_id: reportsOf(world).attachments.push({ by: account, target, url, loose: true }) })
    },

    report_remove_attachment({ target_uid, attachment_id }, { account }) {
      // Releasing only clears the flag; the entry keeps its place so that later ids stay valid.
      ownAttachment(account, targetOf(account, target_uid), attachment_id).loose = false
      return ok(null)
    },

    report_submit({ target_uid, type_id, reason = '', attachment_ids, message_refs }, { account }) {
      const target = targetOf(account, target_uid)
      const type = typeOf(type_id)
      const attachments = readList(readJson(attachment_ids), readNumber).map(id => ownAttachment(account, target, id))
      // Each reference is looked up in the chat as it is now. A message recalled since it was
      // picked, or one that isn't selectable, makes the whole report fail.
      const messages = readList(readJson(message_refs), readEvidence).map(
        ref =>
          evidence(account, target, ref).find(({ id, selectable }) => id === ref.id && selectable) ??
          refuse('聊天证据已失效'),
      )
      if (attachments.some(({ loose }) => !loose)) refuse('截图已失效，请删除后重新添加')
      // Spreading the reason counts code points, so a simple emoji is one character and not two.
      const parts = [
        [type.text_rule, [...reason].length, LIMITS.text_length],
        [type.image_rule, attachments.length, LIMITS.image_count],
        [type.chat_rule, messages.length, LIMITS.chat_count],
      ] as const
      // Type 3 with a reason but no picture fails here, as its picture rule is required and the
      // count is 0.
      if (parts.some(([rule, count, most]) => count > most || (rule === 'required' && !count)))
        refuse('举报材料不符合要求')
      // The attachments are used up only after the last check, so a refused report can be sent
      // again with the same ones.
      for (const attachment of attachments) attachment.loose = false
      // The first report filed gets the id 70001.
      return ok(
        {
          id:
            70_000 +
            reportsOf(world).filed.push({
              by: account,
              target,
              type,
              reason,
              pictures: attachments.map(({ url }) => url),
              messages,
            }),
        },
        '举报已提交',
      )
    },
  }
}
