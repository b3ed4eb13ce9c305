import type { Area } from '../routes'

/** Prints the errors that the app reports, for the developer who runs the store. */
const errors: Area = () => ({
  'POST /mallapi/clienterrors': ({ body }) => {
    for (const { type, message, url = '', page } of body as unknown as Record<string, unknown>[]) {
      console.info(`app: ${type} ${message}`, url, page)
    }
  },
})

export default errors
