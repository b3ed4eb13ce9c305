/** What the form of number, code and new password is for, and the kind of SMS code that each takes. */
export const PURPOSES = {
  register: { typeName: '注册', type: '2' },
  reset: { typeName: '重置', type: '4' },
  editpwd: { typeName: '修改', type: '4' },
} as const

export type Purpose = keyof typeof PURPOSES
