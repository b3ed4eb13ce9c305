export const LIST = '/pages/memberactivity/list/index'
export const DETAIL = '/pages/memberactivity/detail/index'
export const SIGN_UP = '/pages/memberactivity/application/index'
export const TICKET = '/pages/memberactivity/application-detail/index'
export const MY_SIGN_UPS = '/pages/memberactivity/my-application-list/index'
export const REFUND = '/pages/memberactivity/refund/index'
export const APPRAISALS = '/pages/memberactivity/appraises/list/index'
export const APPRAISAL_FORM = '/pages/memberactivity/appraises/form/index'

/** Whose appraisals the list shows. */
export const AppraisalsOf = { Everyone: '1', User: '2' } as const
