import type { Operation } from '../operations'
import { choiceReader, listReader, readId, readOptionalNumber, recordReader } from '../read'

const readRule = choiceReader('optional', 'required', 'hidden')
export type EvidenceRule = ReturnType<typeof readRule>

const readReportType = recordReader({
  id: readId,
  name: '',
  text_rule: readRule,
  image_rule: readRule,
  chat_rule: readRule,
})
export type ReportType = ReturnType<typeof readReportType>

/** A missing limit means unlimited. */
const readLimit = (value: unknown) => readOptionalNumber(value) ?? Infinity

/** `image_size` is in bytes. */
const readReportLimits = recordReader({
  text_length: readLimit,
  image_count: readLimit,
  image_size: readLimit,
  chat_count: readLimit,
})
export type ReportLimits = ReturnType<typeof readReportLimits>

export const readReportConfig = recordReader({
  enabled: 0,
  types: listReader(readReportType),
  limits: readReportLimits,
})
export type ReportConfig = ReturnType<typeof readReportConfig>

export const readEvidence = recordReader({
  id: 0,
  source: choiceReader('direct', 'group', 'public'),
  group_id: 0,
  type: '',
  content: '',
  selectable: false,
  unsupported_reason: '',
  addtime: '',
})
export type EvidenceMessage = ReturnType<typeof readEvidence>
export type MessageRef = Pick<EvidenceMessage, 'source' | 'id' | 'group_id'>

const readCommonGroup = recordReader({ id: 0, name: '' })
export type CommonGroup = ReturnType<typeof readCommonGroup>

/** The source "group" without a group lists the groups that the two share. */
export const readEvidencePage = recordReader({
  list: listReader(readEvidence),
  groups: listReader(readCommonGroup),
  has_more: false,
})

interface Target {
  target_uid: number
}
type Id = string | number

export interface ReportOperations {
  report_config: Operation<Target, ReportConfig>
  report_evidence: Operation<
    Target & Omit<MessageRef, 'id'> & { page: number },
    Partial<ReturnType<typeof readEvidencePage>>
  >
  report_upload: Operation<Target & { type_id: Id }, { attachment_id: Id }>
  report_remove_attachment: Operation<Target & { attachment_id: Id }>
  /** The two lists are JSON texts. */
  report_submit: Operation<
    Target & { type_id: Id; reason: string; attachment_ids: string; message_refs: string },
    { id: Id }
  >
}
