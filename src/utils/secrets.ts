import { decode } from '@/platform/pages/url'

const MASK = '******'
/** Deeper than any record of the backend; a record that holds itself ends here too. */
const DEEPEST = 12

/** Names as they are compared: "third-session", "thirdSession" and "THIRD_SESSION" are one. */
const plain = (key: string) => key.toLowerCase().replace(/[^a-z]/g, '')

const SECRETS = [
  /password|passwd|passcode|passphrase|pass$|pwd/,
  /token|session|secret|credential|encrypted|^auth(?!or)|authoriz/,
  /^(api|app|map)?key$/,
  /^code$|(sms|phone|mobile|ver|verify|verification|valid|check|auth|message|msg)code|captcha/,
  /card(no|num|number|code|id)?$|^idcard|identity/,
  /(account|accnt|acct|ac|cert|id)(no|num|number)$/,
  // A withdrawal's detail is the name and the card number, typed into one field.
  /bankaccount$|^paymentdetail$/,
  // Whoever knows the id of an open gift can take it.
  /^transferid$/,
  // A store coupon's number and a voucher's code can be spent by whoever knows them.
  /^coupon(no)?$|qrcode$/,
]

const isSecret = (key: string) => SECRETS.some((name) => name.test(plain(key)))

/**
 * Pages and printed links whose query names a gift, a gift card or a coupon, as `id`, `scene` or `q`. Anybody who knows
 * the number can use it.
 */
const NUMBERED =
  '(?:pages/(?:gift/(?:new-card|give/receive|diy/receive)|coupon/coupon-(?:activation|give-receive|offline-detail(?:-plus)?)|customImage-preview)/index|(?:giftCard|coupon)Activation)'
const NUMBERED_PAGE = new RegExp(`^/?${NUMBERED}$`)
const NUMBERED_QUERY = new RegExp(`(${NUMBERED}\\?)[^#\\s]+`, 'g')

/** Requests whose parameters name an open gift of coupons, under names that orders have too. */
const GIFT_REQUEST = /vrm\.coupon\.(?:getpresentorder|receivepresentcoupon)/

/** A copy to keep or send: passwords, tokens, SMS codes, card, account and identity numbers are hidden in it. */
export function maskSecrets(value: unknown, depth = 0): unknown {
  if (typeof value === 'string') return maskText(value)
  if (value === null || typeof value !== 'object') return value
  if (depth === DEEPEST) return '…'
  if (Array.isArray(value)) return value.map((entry) => maskSecrets(entry, depth + 1))
  if ('route' in value && NUMBERED_PAGE.test(String(value.route)))
    return { route: value.route, options: MASK }
  // A response's own `code` is not a secret, although an SMS code has the same name.
  const told = 'msg' in value ? 'code' : undefined
  const isGift = 'url' in value && GIFT_REQUEST.test(String(value.url))
  const isHidden = (key: string) => (isGift && key === 'params') || (key !== told && isSecret(key))
  return Object.fromEntries(
    Object.entries(value).map(([key, entry]) => [
      key,
      entry && isHidden(key) ? MASK : maskSecrets(entry, depth + 1),
    ]),
  )
}

/** Texts may hold a record as JSON, or a URL or form with pairs of its own. */
function maskText(text: string): string {
  if (/^\s*[[{]/.test(text)) {
    try {
      return JSON.stringify(maskSecrets(JSON.parse(text)))
    } catch {
      // It only looks like one.
    }
  }
  return text
    .replace(NUMBERED_QUERY, `$1${MASK}`)
    .replace(/([^=&?#\s]+)=([^&?#\s]+)/g, (pair, key: string, value: string) => {
      if (isSecret(key)) return `${key}=${MASK}`
      // A URL inside a URL is encoded.
      return /%3d/i.test(value) ? `${key}=${encodeURIComponent(maskText(decode(value)))}` : pair
    })
    .replace(/(\/\w*card\w*\/)\d{8,}|(\/gifttransfer\/)\d+/gi, `$1$2${MASK}`)
}
