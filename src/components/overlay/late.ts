import { defineAsyncComponent, type Component } from 'vue'
import { whileLoading } from '@/platform/dialogs'

type Loader<Loaded> = () => Promise<{ default: Loaded }>

const RETRY_MS = 5000

/** A component loaded when it first shows. A failed load is retried until the network is back. */
export const late = <Loaded extends Component>(loader: Loader<Loaded>) =>
  defineAsyncComponent({ loader, onError: (_error, retry) => void setTimeout(retry, RETRY_MS) })

/**
 * Like `late`, for a component that the user is waiting for: shows the loading layer, and calls `lost` if the load
 * fails. Showing it again retries.
 */
export const onDemand = <Loaded extends Component>(loader: Loader<Loaded>, lost: () => void) =>
  defineAsyncComponent({
    loader: () => whileLoading(loader()),
    onError(_error, _retry, fail) {
      fail()
      lost()
    },
  })
