import { createPasswordFlow } from '@/composables/password-flow'

export const passwordFlow = createPasswordFlow({
  verification: '/pages/distribution/password/index',
  newPassword: '/pages/distribution/set-password/index',
  confirmation: '/pages/distribution/set-confirm-password/index',
})
