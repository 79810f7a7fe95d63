import { callApiOrNull, sendLastForm } from '@/api/request'
import type { StatsAction } from '@/api/system/system'

/** Reports usage, without retries. `last` sends it in a way that survives the app closing. */
export function reportStats(action: StatsAction, content = '', duration = 0, { last = false } = {}) {
  const report = { action, content, duration }
  if (last) sendLastForm('stats_report', report)
  else void callApiOrNull('stats_report', report)
}

let adView: { label: string; tapped: number } | undefined

/** Remembers a tap on an advertisement until the user is back. */
export function recordAdTap(label: string) {
  adView = { label, tapped: Date.now() }
}

/** Reports how long an advertisement was viewed. Only the first call after a tap counts. */
export function reportAdView() {
  const seconds = adView ? Math.floor((Date.now() - adView.tapped) / 1000) : 0
  if (adView && seconds > 0) reportStats('ad_duration', adView.label, seconds)
  adView = undefined
}

/** Foreground time has been reported up to this moment. */
let reportedUntil = 0

function reportDuration(options?: { last: boolean }) {
  const seconds = Math.floor((Date.now() - reportedUntil) / 1000)
  if (seconds <= 0) return
  reportStats('duration', '', seconds, options)
  // The remaining fraction of a second goes into the next report.
  reportedUntil += seconds * 1000
}

const ACTIVE_GAP_MS = 30_000
let lastActiveTime = 0
let timers: ReturnType<typeof setInterval>[] = []

/** The app has come to the foreground. */
export function startStatsTimers() {
  const now = (reportedUntil = Date.now())
  if (now - lastActiveTime > ACTIVE_GAP_MS) {
    reportStats('active')
    lastActiveTime = now
  }
  reportAdView()
  timers.forEach(clearInterval)
  timers = [setInterval(reportDuration, 60_000), setInterval(() => reportStats('heartbeat'), 15_000)]
}

/** The app leaves the foreground, perhaps for good. */
export function stopStatsTimers() {
  timers.forEach(clearInterval)
  timers = []
  reportDuration({ last: true })
  reportStats('inactive', '', 0, { last: true })
}
