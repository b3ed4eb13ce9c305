const MOBILE = /^1[3-9]\d{9}$/
const EMAIL = /^[\w-]+(\.[\w-]+)*@[\w-]+(\.[\w-]+)*\.[a-z]{2,7}$/i
/** A taxpayer number is a social credit code of 18 characters, or one of the older kinds of 15 to 20. */
const TAX_NUMBER = /^([0-9A-HJ-NPQRTUWXY]{18}|[0-9A-Z]{15,17}|[0-9A-Z]{20})$/

/** A number as contacts keep it, with its country and gaps, in the form that `validateMobile` takes. */
export const mobileOf = (text: string) => text.replace(/[^\d+]/g, '').replace(/^(\+|00)86/, '')

export const validateMobile = (text: string) => MOBILE.test(text)
export const validateEmail = (text: string) => EMAIL.test(text)
export const invoiceTax = (text: string) => TAX_NUMBER.test(text)
