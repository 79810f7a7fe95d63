import { computed, reactive } from 'vue'

/** Prevents double submits: an operation is ignored while it is running. Use `running` or `busy` to disable buttons. */
export function useOnce<Id = string>() {
  const running = reactive(new Set<Id>()) as Set<Id>
  async function once(id: Id, task: () => Promise<unknown>) {
    if (running.has(id)) return
    running.add(id)
    try {
      await task()
    } finally {
      running.delete(id)
    }
  }
  return { running, busy: computed(() => running.size > 0), once }
}
