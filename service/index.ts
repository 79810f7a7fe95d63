/*
 * Puts the local service together: one World, one table of operation handlers gathered from the
 * areas, and the HTTP routes that lead to them. A call to an operation is read into text fields
 * and perhaps a file, noted in requests, held against faults and then carried out by the handler
 * that its act names. Refusals thrown on the way become JSON replies, while other errors travel
 * on. Besides fetch, the caller receives world, faults and requests, and can so arrange state, ask
 * for failures and look up what was sent.
 */
import { Hono, type Context } from 'hono'
import type { OperationName, Operations } from '../src/api/operations'
import { pause } from '../src/platform/pause'
import { accounts } from './accounts'
import { replyWithAddresses } from './addresses'
import { activities, activitiesFor } from './rewards/activities'
import { adminGifts } from './rewards/admin-gifts'
import { apps } from './apps'
import { appIcons } from './apps/icons'
import { appSettings } from './apps/settings'
import { samples } from './apps/samples'
import { ciphers } from './apps/ciphers'
import { assistant } from './assistant'
import { assistantControl } from './assistant/operations'
import { sharedPages } from './assistant/shared-page'
import { captcha } from './captcha'
import { cardKeys } from './card-keys'
import { checkIn } from './rewards/check-in'
import { adPictures } from './system/ads'
import { dashboard } from './dashboard'
import { profile } from './profile'
import { profilePictures } from './profile/pictures'
import { cloud } from './cloud'
import { keyTemplates } from './card-keys/templates'
import { keyBin } from './card-keys/bin'
import { deviceBans } from './card-keys/bans'
import { appBin } from './apps/bin'
import { appTransfers } from './apps/transfers'
import { endUsers } from './end-users'
import { interfaces } from './interfaces'
import { farm } from './rewards/farm'
import { danger } from './security/danger'
import { landscape } from './captcha/pictures'
import { demoRoutes } from './system/demo-routes'
import { chats } from './community/chats'
import { communityFiles } from './community/files'
import { groups } from './community/groups'
import { workOrders } from './community/work-orders'
import { chatAdmin } from './community/admin'
import { reports } from './community/reports'
import { covers } from './community/covers'
import { inbox } from './community/inbox'
import { people } from './community/people'
import { platformNoticeList } from './community/platform-notices'
import { loginSessions } from './security/sessions'
import { media } from './system/media'
import { netdisk } from './netdisk'
import { netdiskLinks, netdiskShares } from './netdisk/links'
import { netdiskStorage } from './netdisk/storage'
import { netdiskUploads } from './netdisk/uploads'
import { notices } from './notices'
import { Refusal, refuse, type Call, type Handlers, type Reply } from './handlers'
import { qqBot } from './qq-bot'
import { agreements } from './system/agreements'
import { registration } from './accounts/registration'
import { securitySettings } from './security/settings'
import { resellers } from './resellers'
import { agentConsole } from './resellers/console'
import { resellerKeys } from './resellers/keys'
import { goodsPictures, shop } from './shop'
import { system } from './system'
import { arriveDue } from './wallet/ledger'
import { payPage } from './wallet/pay-page'
import { wallet } from './wallet'
import { World } from './world'

/** What can go wrong with an operation, or with every one ("*"). */
export interface Fault {
  /** Milliseconds before the answer. */
  delay?: number
  /** Nothing answers at all, or a web server's error page does, or the service ends the sign-in; or the work is done and its reply 'lost'. */
  answer?: 'nothing' | 'error page' | 'signed out' | 'lost'
  /** Stops after so many requests. */
  times?: number
}

/** An internal status that stands for "no reply". */
const NO_ANSWER = 599

const originOf = ({ url }: { url: string }) => new URL(url).origin

export type Service = ReturnType<typeof createService>

/** A small cloud service for development and tests, with a world of its own. */
export function createService() {
  const world = new World()
  // Each area is called once, so whatever it sets up outside its handlers lives as long as the
  // service. Should two areas name the same operation, the later spread wins without an error.
  const handlers: Handlers<Operations> = {
    ...accounts(world),
    ...activities(world),
    ...adminGifts(world),
    ...apps(world),
    ...appSettings(world),
    ...ciphers(world),
    ...samples(world),
    ...assistant(world),
    ...assistantControl(world),
    ...captcha(world),
    ...cardKeys(world),
    ...checkIn(world),
    ...cloud(world),
    ...keyTemplates(world),
    ...keyBin(world),
    ...deviceBans(world),
    ...appBin(world),
    ...appTransfers(world),
    ...danger(world),
    ...endUsers(world),
    ...interfaces(world),
    ...farm(world),
    ...dashboard(world),
    ...profile(world),
    ...chats(world),
    ...groups(world),
    ...inbox(world),
    ...covers(world),
    ...reports(world),
    ...chatAdmin(world),
    ...workOrders(world),
    ...people(world),
    ...platformNoticeList(world),
    ...loginSessions(world),
    ...netdisk(world),
    ...netdiskShares(world),
    ...netdiskStorage(world),
    ...netdiskUploads(world),
    ...notices(world),
    ...qqBot(world),
    ...registration(world),
    ...securitySettings(world),
    ...resellers(world),
    ...resellerKeys(world),
    ...agentConsole(world),
    ...shop(world),
    ...system(world),
    ...wallet(world),
  }
  // Filled from outside through the returned object. Keys are act names, including 'appconfig',
  // 'random_image' and those beginning with 'ai_chat/'.
  const faults = new Map<string, Fault>()
  /** What the app has sent, in order. */
  const requests: { act: string; fields: Record<string, string> }[] = []

  /** Waits and fails as a test has asked for; gives nothing when all is well. */
  async function fail(act: string, work?: () => Promise<unknown>): Promise<Response | undefined> {
    // A fault set for the act itself hides the one under '*', and only the chosen one is counted
    // down.
    const name = faults.has(act) ? act : '*'
    const fault = faults.get(name)
    if (!fault) return undefined
    // Counts down in the stored object: with times 2, the first request leaves 1 and the second
    // reaches 0 and deletes the entry, yet still fails, as fault is already in hand. Without times
    // the fault stays until it is removed. Counting before the pause keeps overlapping requests
    // from sharing one turn.
    if (fault.times && --fault.times === 0) faults.delete(name)
    if (fault.delay) await pause(fault.delay)
    // The work is finished before its reply is dropped, so the world has changed although the
    // caller sees a failure. Routes that pass no work lose just the reply.
    if (fault.answer === 'lost') await work?.()
    // A fault with nothing but a delay matches no case, so undefined comes back and the request
    // goes on, only later.
    switch (fault.answer) {
      case 'lost':
      case 'nothing':
        return new Response(null, { status: NO_ANSWER })
      case 'error page':
        return new Response('<h1>502 Bad Gateway</h1>', { status: 502, headers: { 'Content-Type': 'text/html' } })
      case 'signed out':
        // Only the reply claims that the sign-in ended. The session stays in world.sessions, so a
        // valid token works again once the fault is gone.
        return Response.json({ code: -401, msg: '登录已在其他设备失效', force_logout: 1, data: null })
    }
  }

  async function answer(act: string, fields: Record<string, string>, origin: string, file?: File): Promise<Response> {
    // Noted before faults are consulted, so requests that are made to fail are recorded as well.
    requests.push({ act, fields })
    // Passed as a function so that nothing starts early. It runs once at most: either 'lost' calls
    // it and fail returns a response, or fail returns nothing and it runs below.
    const work = () => carryOut(act, fields, origin, file)
    return (await fail(act, work)) ?? work()
  }

  async function carryOut(act: string, fields: Record<string, string>, origin: string, file?: File): Promise<Response> {
    try {
      arriveDue(world)
      // Object.hasOwn keeps inherited names such as 'toString' from passing as operations.
      if (!Object.hasOwn(handlers, act)) refuse(`未知操作：${act}`)
      // The act is known only at run time, so the cast gives up the field types of the particular
      // operation. From here on the compiler can't tell whether a field that the handler expects
      // has arrived.
      const handle = handlers[act as OperationName] as (
        fields: Record<string, string>,
        call: Call,
      ) => Reply<unknown> | Promise<Reply<unknown>>
      // The await has to stay inside the try: a refusal from an asynchronous handler would
      // otherwise slip past the catch.
      const { body, text } = await handle(fields, callOf(fields.token ?? '', file))
      // Only undefined means that there is no text; an empty one is still sent as the whole body.
      return text === undefined ? replyWithAddresses(body, origin) : new Response(text)
    } catch (error) {
      // A refusal goes out with HTTP status 200 and its code in the body. topLevel is spread last,
      // so it can replace code, msg or data.
      if (error instanceof Refusal)
        return Response.json({ code: error.code, msg: error.message, data: null, ...error.topLevel })
      throw error
    }
  }

  function callOf(token: string, file?: File): Call {
    const visitor = world.sessions.get(token)
    return {
      token,
      file,
      visitor,
      // A getter delays the refusal until a handler reads account, so operations open to visitors
      // run without a session. A handler that destructures { account } ends before its first
      // statement. Spreading this object would read the getter too, and so refuse visitors
      // everywhere.
      get account() {
        return visitor ?? refuse('登录状态已失效，请重新登录', -401)
      },
    }
  }

  // Merges the query and the body into one flat set of fields. On a shared name the body wins, and
  // of several files only the last is kept.
  async function readRequest({ req }: Context) {
    const fields: Record<string, string> = { ...req.query() }
    let file: File | undefined
    if (req.method === 'POST') {
      // A request without a Content-Type goes to parseBody too, since the test then gives
      // undefined.
      const body: Record<string, unknown> = req.header('Content-Type')?.includes('json')
        ? await req.json()
        : await req.parseBody()
      for (const [name, value] of Object.entries(body)) {
        // Handlers expect text throughout: 5 becomes '5', and a list such as [1,2] becomes
        // '[1,2]', which appuser_batch reads back with readJson. A null becomes the text 'null'.
        if (value instanceof File) file = value
        else fields[name] = typeof value === 'object' ? JSON.stringify(value) : String(value)
      }
    }
    return { fields, file }
  }

  async function mainApi(context: Context) {
    // act is split off, so the handler doesn't find it among its fields. A missing one ends as an
    // unknown operation.
    const {
      fields: { act = '', ...rest },
      file,
    } = await readRequest(context)
    return answer(act, rest, originOf(context.req), file)
  }

  async function assistantApi(context: Context) {
    const {
      fields: { action = '', ...rest },
      file,
    } = await readRequest(context)
    // The prefix keeps the assistant's operations apart in the shared handler table. An action 'x'
    // is looked up, recorded and made to fail as 'ai_chat/x'.
    return answer(`ai_chat/${action}`, rest, originOf(context.req), file)
  }

  // Hono tries routes in the order they are registered, so where two match the same path, the
  // earlier one gets the request first.
  const http = new Hono()
    .route('/', media)
    .route('/', agreements)
    .route('/', sharedPages(world))
    .route('/', adPictures)
    .route('/', goodsPictures)
    .route('/', netdiskLinks(world))
    .route('/', communityFiles(world))
    .route('/', profilePictures(world))
    .get('/user/reg.php', mainApi)
    .route('/', appIcons)
    .post('/user/ajax.php', mainApi)
    .all('/app/api/index.php', mainApi)
    .post('/app/api/ai_chat.php', assistantApi)
    .get('/app/api/appconfig.php', async ({ req }) => {
      // This route bypasses answer, so it has to make its own entry in requests. The token isn't
      // recorded.
      requests.push({ act: 'appconfig', fields: {} })
      const visitor = world.sessions.get(req.query('token') ?? '')
      // The configuration is read from world.config at each request, so a change shows in the next
      // reply. Being spread last, it would also win over activities on a shared name.
      return (
        (await fail('appconfig')) ??
        replyWithAddresses(
          { code: 0, msg: '', data: { activities: activitiesFor(world, visitor), ...world.config } },
          originOf(req),
        )
      )
    })
    .route('/', demoRoutes(world))
    .get('/agent/reg.php', ({ req, redirect }) => redirect(`/#/pages/agent/register${new URL(req.url).search}`))
    .route('/', payPage(world))
    .get(
      '/random_image.php',
      async ({ req }) =>
        (await fail('random_image')) ??
        new Response(landscape(req.query('seed') ?? ''), {
          headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' },
        }),
    )

  // These are the live objects, not copies: a fault added to the map takes effect with the next
  // request.
  return {
    world,
    faults,
    requests,
    async fetch(request: Request) {
      // Follows the latest request, so a service reached under two origins in turn holds whichever
      // came last.
      world.origin = originOf(request)
      const response = await http.fetch(request)
      // Response.error() is what a network failure looks like to fetch. The exchange happens here,
      // after Hono is done, because until then the internal status travels as an ordinary
      // response.
      return response.status === NO_ANSWER ? Response.error() : response
    },
  }
}
