import { isUnconfirmed } from '@/app/unconfirmed'
import { useSubmit } from '@/composables/submit'

/**
 * `useSubmit` for a step that must not be taken twice. After a lost response, `lookUp` asks the server what came
 * of it: true if it was taken, false if not, undefined if nobody knows. Until that is known, a tap only asks again.
 */
export function useOnce(step: () => Promise<unknown>, lookUp: () => Promise<boolean | undefined>) {
  let isUnknown = false

  async function wasTaken() {
    const taken = await lookUp()
    isUnknown = taken === undefined
    return taken
  }

  return useSubmit(async () => {
    if (isUnknown && (await wasTaken()) !== false) return
    try {
      await step()
    } catch (error) {
      isUnknown = isUnconfirmed(error)
      if (isUnknown) await wasTaken()
      throw error
    }
  })
}
