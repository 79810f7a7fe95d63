import { computed, reactive } from 'vue'

/** Keeps an operation from being sent again while it runs. What runs can be asked for, to lock its buttons. */
export function useOnce<Id = string>() {
  const running = reactive(new Set<Id>()) as Set<Id>
  async function once(id: Id, task: () => Promise<unknown>) {
    if (running.has(id)) return
    running.add(id)
    try {
      await task()
    }
    finally {
      running.delete(id)
    }
  }
  return { running, busy: computed(() => running.size > 0), once }
}
