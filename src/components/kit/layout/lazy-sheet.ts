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
  /** The v-model that opens it. Without one, it is open for as long as it is rendered. */
  model?: string
  /** The event by which it closes. */
  closes: string
  /** The page opens it by itself, so there is no loading indicator. */
  isOffer?: boolean
}

/**
 * A sheet whose code is in a file of its own, opened by the v-model `model`. While the file loads, the user sees the
 * loading indicator. If it fails, the user is told, and the next tap tries again.
 */
export const lazySheet = <Sheet extends Component>(model: string, loader: AsyncComponentLoader<Sheet>) =>
  lazyPopUp(loader, { model, closes: `update:${model}` })

/** As `lazySheet`, for a dialog that is open for as long as it is rendered, and emits the event `closes`. */
export const lazyDialog = <Dialog extends Component>(closes: string, loader: AsyncComponentLoader<Dialog>) =>
  lazyPopUp(loader, { closes })

/** A dialog that the page opens by itself. If its file doesn't load, it closes silently, so that others can show. */
export const lazyOffer = <Dialog extends Component>(loader: AsyncComponentLoader<Dialog>) =>
  lazyPopUp(loader, { closes: 'close', isOffer: true })

function lazyPopUp<PopUp extends Component>(
  loader: AsyncComponentLoader<PopUp>,
  { model, closes, isOffer }: Opening,
) {
  /** Loads the file again; set after a failure. */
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
