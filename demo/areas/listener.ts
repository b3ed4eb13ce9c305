import { StoreResponse, unsigned, type Area } from '../routes'

const HOLD_MILLISECONDS = 25_000

/** The long poll of the pay-code pages. A till ends it with `notices.send`. */
const listener: Area = ({ notices }) => ({
  'GET /mallapi/userinfo/listener': unsigned(
    async ({ member, signal }) =>
      (await notices.next(member(), HOLD_MILLISECONDS, signal)) ?? new StoreResponse(304),
  ),
})

export default listener
