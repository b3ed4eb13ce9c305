import {
  defineAsyncComponent,
  defineComponent,
  shallowRef,
  watch,
  type AsyncComponentLoader,
  type Component,
} from 'vue'
import { holdLoading, reportMissingFile } from '@/platform/dialogs'

interface Opening {
  /** The v-model that opens it. Without one it is open while it is placed. */
  model?: string
  /** The event by which it closes. */
  closes: string
  /** The page offers it by itself, so that nobody waits for it. */
  isOffer?: boolean
}

/**
 * A sheet with a file of its own, which opens by the v-model `model`. Whoever opens it before its file has come sees the
 * loading indicator, and is told if the file does not come. The next tap fetches it again.
 */
export const lazySheet = <Sheet extends Component>(model: string, loader: AsyncComponentLoader<Sheet>) =>
  lazyPopUp(loader, { model, closes: `update:${model}` })

/** The same for a dialog that is open while it is placed, and closes by the event `closes`. */
export const lazyDialog = <Dialog extends Component>(closes: string, loader: AsyncComponentLoader<Dialog>) =>
  lazyPopUp(loader, { closes })

/** A dialog that the page offers by itself. If its file does not come it only closes, so that others get their turn. */
export const lazyOffer = <Dialog extends Component>(loader: AsyncComponentLoader<Dialog>) =>
  lazyPopUp(loader, { closes: 'close', isOffer: true })

function lazyPopUp<PopUp extends Component>(
  loader: AsyncComponentLoader<PopUp>,
  { model, closes, isOffer }: Opening,
) {
  /** Fetches the file again. Set once it has failed to come. */
  const retry = shallowRef<() => void>()

  function fetchAgain() {
    const fetchFile = retry.value
    retry.value = undefined
    fetchFile?.()
  }

  const Waiting = defineComponent({
    inheritAttrs: false,
    props: model ? { [model]: Boolean } : {},
    emits: [closes],
    setup(props: Record<string, unknown>, { emit }) {
      const isOpen = () => !model || props[model]
      fetchAgain()
      watch(
        isOpen,
        (opened, _before, onCleanup) => {
          if (!opened) return
          fetchAgain()
          if (isOffer) return
          onCleanup(holdLoading())
        },
        { immediate: true },
      )
      watch(retry, (failed) => {
        if (!failed || !isOpen()) return
        if (model) emit(closes, false)
        else emit(closes)
        if (!isOffer) void reportMissingFile()
      })
      return () => null
    },
  })

  return defineAsyncComponent({
    loader,
    loadingComponent: Waiting,
    delay: 0,
    onError: (_reason, again) => (retry.value = again),
  })
}
