const MOBILE = /^1[3-9]\d{9}$/
const EMAIL = /^[\w-]+(\.[\w-]+)*@[\w-]+(\.[\w-]+)*\.[a-z]{2,7}$/i
const TAX_NUMBER = /^[0-9A-Z]{15}$|^[0-9A-Z]{17,18}$|^[0-9A-Z]{20}$/

/** A number as contacts keep it, with its country and gaps, in the form that `validateMobile` takes. */
export const mobileOf = (text: string) => text.replace(/[^\d+]/g, '').replace(/^(\+|00)86/, '')

export const validateMobile = (text: string) => MOBILE.test(text)
export const validateEmail = (text: string) => EMAIL.test(text)
export const invoiceTax = (text: string) => TAX_NUMBER.test(text)
