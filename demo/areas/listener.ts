import { Reply, unsigned, type Area } from '../routes'

const HOLD_MILLISECONDS = 25_000

/** The long poll of the pay-code pages. A till answers it with `notices.send`. */
const listener: Area = ({ notices }) => ({
  'GET /mallapi/userinfo/listener': unsigned(
    async ({ member, signal }) => (await notices.next(member(), HOLD_MILLISECONDS, signal)) ?? new Reply(304),
  ),
})

export default listener
