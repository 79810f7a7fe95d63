import { onScopeDispose } from 'vue'

/**
 * Every event of the app's bus, with its payload. Each area adds its own:
 *
 *     declare module '@/platform/events' { interface AppEvents { 'app-list-refresh': void } }
 */
export interface AppEvents {}

type Name = keyof AppEvents
type Listener<N extends Name> = (payload: AppEvents[N]) => void

const listeners = new Map<Name, Set<Listener<never>>>()

/** Listens until the returned function is called. */
export function on<N extends Name>(event: N, listener: Listener<N>): () => void {
  const heard = listeners.get(event) ?? new Set()
  listeners.set(event, heard.add(listener as Listener<never>))
  return () => heard.delete(listener as Listener<never>)
}

export function emit<N extends Name>(event: N, ...[payload]: AppEvents[N] extends void ? [] : [AppEvents[N]]) {
  for (const listener of listeners.get(event) ?? []) (listener as Listener<N>)(payload as AppEvents[N])
}

/** Listens until the component is unmounted. */
export function useEvent<N extends Name>(event: N, listener: Listener<N>) {
  onScopeDispose(on(event, listener))
}
