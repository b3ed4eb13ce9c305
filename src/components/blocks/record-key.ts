import { ref, watch } from 'vue'

/** A number that changes whenever a block gets another record. As a `key` it makes the block's content start anew. */
export function useRecordKey(value: () => unknown) {
  const key = ref(0)
  watch(value, () => key.value++)
  return key
}
