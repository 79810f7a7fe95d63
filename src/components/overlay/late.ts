import { defineAsyncComponent, type Component } from 'vue'
import { whileLoading } from '@/platform/dialogs'

type Loader<Loaded> = () => Promise<{ default: Loaded }>

const RETRY_MS = 5000

/** A component whose code is fetched when it first shows. It comes by itself once a lost network is back. */
export const late = <Loaded extends Component>(loader: Loader<Loaded>) =>
  defineAsyncComponent({ loader, onError: (_error, retry) => void setTimeout(retry, RETRY_MS) })

/** The same for what somebody waits for, and sees that he does: `lost` takes his request back and tells him. Shown again, it is fetched again. */
export const onDemand = <Loaded extends Component>(loader: Loader<Loaded>, lost: () => void) => defineAsyncComponent({
  loader: () => whileLoading(loader()),
  onError(_error, _retry, fail) {
    fail()
    lost()
  },
})
