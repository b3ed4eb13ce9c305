import {
  defineAsyncComponent,
  defineComponent,
  shallowRef,
  watch,
  type AsyncComponentLoader,
  type Component,
} from 'vue'
import { hideLoading, reportMissingFile, showLoading, whileAwaited } from '@/platform/dialogs'

/**
 * A sheet with a file of its own, which opens by the v-model `model`. Whoever opens it before its file has come sees the
 * loading indicator, and is told if the file does not come. The next tap fetches it again.
 */
export function lazySheet<Sheet extends Component>(model: string, loader: AsyncComponentLoader<Sheet>) {
  /** Fetches the file again. Set once it has failed to come. */
  const retry = shallowRef<() => void>()

  function fetchAgain() {
    const fetchFile = retry.value
    retry.value = undefined
    fetchFile?.()
  }

  const Waiting = defineComponent({
    inheritAttrs: false,
    props: { [model]: Boolean },
    emits: [`update:${model}`],
    setup(props, { emit }) {
      const isOpen = () => props[model]
      fetchAgain()
      watch(
        isOpen,
        (opened, _before, onCleanup) => {
          if (!opened) return
          fetchAgain()
          void whileAwaited(showLoading)
          onCleanup(() => void hideLoading())
        },
        { immediate: true },
      )
      watch(retry, (failed) => {
        if (!failed || !isOpen()) return
        emit(`update:${model}`, false)
        void reportMissingFile()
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
