import { defineAsyncComponent, type Component } from 'vue'

const RETRY_MS = 5000

/** A component whose code is fetched when it first shows. It comes by itself once a lost network is back. */
export const late = <Loaded extends Component>(loader: () => Promise<{ default: Loaded }>) =>
  defineAsyncComponent({ loader, onError: (_error, retry) => void setTimeout(retry, RETRY_MS) })
