import type { AccountOperations } from './accounts'
import type { AppSettingOperations } from './app-settings'
import type { AgentConsoleOperations, AgentSignInOperations } from './agent-console'
import type { ActivityOperations } from './activities'
import type { AdminGiftOperations } from './admin-gifts'
import type { AppOperations } from './apps'
import type { AssistantOperations } from './assistant'
import type { AssistantControlOperations } from './assistant-control'
import type { CaptchaOperations } from './captcha'
import type { CardKeyOperations } from './card-keys'
import type { CipherOperations } from './ciphers'
import type { CheckInOperations } from './check-in'
import type { DashboardOperations } from './dashboard'
import type { ProfileOperations } from './profile'
import type { ChatOperations } from './chat'
import type { CommunityOperations } from './community'
import type { CloudOperations } from './cloud'
import type { DeviceBanOperations, KeyBinOperations, KeyTemplateOperations } from './key-tools'
import type { AppBinOperations, AppTransferOperations } from './app-transfers'
import type { DangerOperations } from './danger'
import type { EndUserOperations } from './end-users'
import type { InterfaceOperations } from './interfaces'
import type { FarmOperations } from './farm'
import type { WorkOrderOperations } from './work-orders'
import type { ChatAdminOperations } from './chat-admin'
import type { ReportOperations } from './reports'
import type { CoverOperations } from './covers'
import type { InboxOperations } from './inbox'
import type { LoginSessionOperations } from './login-sessions'
import type { NetdiskOperations, NetdiskShareOperations, NetdiskStorageOperations, NetdiskUploadOperations } from './netdisk'
import type { NoticeOperations } from './notices'
import type { PlatformNoticeOperations } from './platform-notices'
import type { SampleOperations } from './samples'
import type { QqBotOperations } from './qq-bot'
import type { RegistrationOperations } from './registration'
import type { SecurityOperations } from './security'
import type { ResellerKeyOperations, ResellerOperations } from './resellers'
import type { InvitationOperations } from './invitations'
import type { LeaderboardOperations } from './leaderboard'
import type { MembershipOperations } from './membership'
import type { PrettyNumberOperations } from './pretty-numbers'
import type { ShopOperations } from './shop'
import type { SponsorOperations } from './sponsor'
import type { SystemOperations } from './system'
import type { TransferOperations } from './transfers'
import type { WalletOperations } from './wallet'

/** What an operation takes, what it answers as `data`, and what it answers beside it, at the top level of the reply. */
export interface Operation<Fields = unknown, Data = null, TopLevel = unknown> { fields: Fields, data: Data, topLevel: TopLevel }

/** Every operation of the service: the app and the local service are both checked against it. */
export interface Operations extends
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

export type OperationName = keyof Operations
/** An operation without fields takes none at all. */
export type FieldsOf<Name extends OperationName> =
  keyof Operations[Name]['fields'] extends never ? Record<string, never> : Operations[Name]['fields']

/** The envelope of every reply. Code 0 is success. */
export type ApiReply<Name extends OperationName = OperationName> =
  { code: number, msg: string, data?: Operations[Name]['data'], force_logout?: number | string } & Partial<Operations[Name]['topLevel']>

/** A reply with code 0, which has what the operation promises. */
export type Success<Name extends OperationName> =
  { code: 0, msg: string, data: Operations[Name]['data'] } & Operations[Name]['topLevel']
