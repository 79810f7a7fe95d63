/*
 * Merges the operation maps of all areas into one map from operation name to types, and derives
 * the request and reply types from it. A request function is given a name; `FieldsOf` then decides
 * which fields it accepts and `ApiReply` what it resolves to. An area's interface has to be both
 * imported and listed under `Operations`, or its names are rejected by the compiler. All of this
 * is erased at run time, which is why the area modules can import `Operation` from here while
 * being imported themselves. It also means that no reply is checked against these types when it
 * arrives.
 */
import type { AccountOperations } from './account/accounts'
import type { CaptchaOperations } from './account/captcha'
import type { DangerOperations } from './account/danger'
import type { LoginSessionOperations } from './account/login-sessions'
import type { ProfileOperations } from './account/profile'
import type { QqBotOperations } from './account/qq-bot'
import type { RegistrationOperations } from './account/registration'
import type { SecurityOperations } from './account/security'
import type { AppSettingOperations } from './apps/app-settings'
import type { AppBinOperations, AppTransferOperations } from './apps/app-transfers'
import type { AppOperations } from './apps/apps'
import type { CipherOperations } from './apps/ciphers'
import type { CloudOperations } from './apps/cloud'
import type { EndUserOperations } from './apps/end-users'
import type { InterfaceOperations } from './apps/interfaces'
import type { SampleOperations } from './apps/samples'
import type { AssistantOperations } from './assistant/assistant'
import type { AssistantControlOperations } from './assistant/assistant-control'
import type { ChatOperations } from './community/chat'
import type { ChatAdminOperations } from './community/chat-admin'
import type { CommunityOperations } from './community/community'
import type { CoverOperations } from './community/covers'
import type { InboxOperations } from './community/inbox'
import type { PlatformNoticeOperations } from './community/platform-notices'
import type { ReportOperations } from './community/reports'
import type { WorkOrderOperations } from './community/work-orders'
import type { CardKeyOperations } from './keys/card-keys'
import type { DeviceBanOperations, KeyBinOperations, KeyTemplateOperations } from './keys/key-tools'
import type {
  NetdiskOperations,
  NetdiskShareOperations,
  NetdiskStorageOperations,
  NetdiskUploadOperations,
} from './netdisk/netdisk'
import type { AgentConsoleOperations, AgentSignInOperations } from './resellers/agent-console'
import type { ResellerKeyOperations, ResellerOperations } from './resellers/resellers'
import type { ActivityOperations } from './rewards/activities'
import type { AdminGiftOperations } from './rewards/admin-gifts'
import type { CheckInOperations } from './rewards/check-in'
import type { FarmOperations } from './rewards/farm'
import type { DashboardOperations } from './system/dashboard'
import type { NoticeOperations } from './system/notices'
import type { SystemOperations } from './system/system'
import type { InvitationOperations } from './wallet/invitations'
import type { LeaderboardOperations } from './wallet/leaderboard'
import type { MembershipOperations } from './wallet/membership'
import type { PrettyNumberOperations } from './wallet/pretty-numbers'
import type { ShopOperations } from './wallet/shop'
import type { SponsorOperations } from './wallet/sponsor'
import type { TransferOperations } from './wallet/transfers'
import type { WalletOperations } from './wallet/wallet'

/** An operation's request fields, its reply's `data`, and any further fields at the reply's top level. */
export interface Operation<Fields = unknown, Data = null, TopLevel = unknown> {
  /**
   * These three members only carry types to be looked up, as in `Operations[Name]['fields']`; no
   * object of this shape has to be built.
   */
  fields: Fields
  /**
   * With the default, an operation that declares only its fields, such as `netdisk_del`, has null
   * as its data.
   */
  data: Data
  /**
   * The default `unknown` adds nothing when it is intersected with the reply types below.
   */
  topLevel: TopLevel
}

/** Every operation of the service: the app and the local service are both checked against it. */
export interface Operations
  extends
    AccountOperations,
    AgentConsoleOperations,
    AgentSignInOperations,
    ActivityOperations,
    AdminGiftOperations,
    AppOperations,
    AppSettingOperations,
    AssistantOperations,
    AssistantControlOperations,
    CaptchaOperations,
    CardKeyOperations,
    CipherOperations,
    SampleOperations,
    CheckInOperations,
    ChatOperations,
    CommunityOperations,
    CloudOperations,
    KeyTemplateOperations,
    KeyBinOperations,
    DeviceBanOperations,
    AppBinOperations,
    AppTransferOperations,
    DangerOperations,
    EndUserOperations,
    InterfaceOperations,
    FarmOperations,
    DashboardOperations,
    ProfileOperations,
    InboxOperations,
    CoverOperations,
    ReportOperations,
    ChatAdminOperations,
    WorkOrderOperations,
    LoginSessionOperations,
    NetdiskOperations,
    NetdiskShareOperations,
    NetdiskStorageOperations,
    NetdiskUploadOperations,
    NoticeOperations,
    PlatformNoticeOperations,
    QqBotOperations,
    RegistrationOperations,
    SecurityOperations,
    ResellerKeyOperations,
    ResellerOperations,
    InvitationOperations,
    LeaderboardOperations,
    MembershipOperations,
    PrettyNumberOperations,
    ShopOperations,
    SponsorOperations,
    TransferOperations,
    WalletOperations,
    SystemOperations {}

/**
 * A name has one meaning: if two of the interfaces above declared it with different types,
 * `Operations` wouldn't compile.
 */
export type OperationName = keyof Operations
/** An operation declared without fields accepts none. */
export type FieldsOf<Name extends OperationName> = keyof Operations[Name]['fields'] extends never
  ? Record<string, never>
  : Operations[Name]['fields']

/** The envelope of every reply. Code 0 is success; a code that is a word is kept in `codeText`. */
export type ApiReply<Name extends OperationName = OperationName> = {
  /**
   * `readReply` converts it, so "0" arrives as 0. A missing code or a word becomes NaN, which
   * equals nothing, not even itself, so it has to be tested with `Number.isNaN`. Under `strict`, a
   * code 0 that came with HTTP status 500 is replaced by 500.
   */
  code: number
  /**
   * Set by `readReply` when the code is text that isn't a number: "expired" gives NaN in `code`
   * and "expired" here.
   */
  codeText?: string
  /**
   * A missing or null message becomes '', so this can be used without a check.
   */
  msg: string
  /**
   * Optional because a refusal or an error page may have none. The type is a cast, not a check, so
   * the content still needs a reader.
   */
  data?: Operations[Name]['data']
  /**
   * May be a number or text; `endsSignIn` converts it first, so 1 and "1" both count.
   */
  force_logout?: number | string
} & Partial<Operations[Name]['topLevel']>

/** A reply with code 0, in which the declared fields are present. */
export type Success<Name extends OperationName> = {
  /**
   * `ApiReply` isn't a union, so comparing its code with 0 doesn't make `data` required; the reply
   * has to be typed as `Success` for that.
   */
  code: 0
  msg: string
  /**
   * Still null for an operation that declares no data. The top-level fields are required here,
   * while `ApiReply` makes them optional.
   */
  data: Operations[Name]['data']
} & Operations[Name]['topLevel']
