import { nextTick, shallowRef } from 'vue'
import type { Question } from '@/platform/dialogs'
import { useEvent, type AppEvents } from '@/platform/events'

type QuestionEvent = {
  [Name in keyof AppEvents]: AppEvents[Name] extends Question<never> ? Name : never
}[keyof AppEvents]

/** The open dialog of one kind, and `take`, which closes it and returns its request to be answered. */
export function useQuestion<Name extends QuestionEvent>(
  event: Name,
  concerns: (request: AppEvents[Name]) => boolean = () => true,
) {
  const asked = shallowRef<AppEvents[Name]>()
  let latest: AppEvents[Name] | undefined

  function take() {
    const request = latest
    latest = asked.value = undefined
    return request
  }

  useEvent(event, async request => {
    if (!concerns(request)) return
    const earlier = take()
    latest = request
    earlier?.fail()
    // The earlier dialog leaves first: a tap meant for it must not answer this one.
    await nextTick()
    if (latest === request) asked.value = request
  })

  return [asked, take] as const
}
