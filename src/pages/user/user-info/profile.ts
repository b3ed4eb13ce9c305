import { computed, ref } from 'vue'
import { userInfoGet, userInfoUpdate, type Profile } from '@/api/account'
import { unwrap } from '@/api/request'
import { checkForm } from '@/composables/form-checks'
import { useLoader } from '@/composables/loader'
import { useSubmit } from '@/composables/submit'
import { showModal } from '@/platform/dialogs'
import { updateUser, type UserInfo } from '@/store/user'

/** The user's profile, which is saved with every change. */
export function useProfile() {
  /** Changes that are being saved, or that wait for a required field. The next load drops them. */
  const draft = ref<Profile>({})
  const loader = useLoader(() => unwrap(userInfoGet()), {
    loadOn: 'show',
    signedInOnly: true,
    onLoaded: () => (draft.value = {}),
  })
  const userInfo = computed<UserInfo>(() => ({ ...loader.data, ...draft.value }))

  /** Shows and stores values that the server has confirmed. */
  function accept(changes: UserInfo) {
    loader.data = { ...loader.data, ...changes }
    updateUser({ id: loader.data.id, ...changes })
  }

  const { submit: userInfoSave } = useSubmit(async (changes: Profile) => {
    draft.value = { ...draft.value, ...changes }
    const { id, nickName, sex, headimgUrl, idCardNo, birthday } = userInfo.value
    const isComplete = checkForm(
      { failsIf: !headimgUrl, message: '请上传头像' },
      { failsIf: !nickName, message: '请填写昵称' },
      { failsIf: !sex, message: '请选择性别' },
    )
    if (!isComplete) return

    const profile = { id, nickName, sex, headimgUrl, idCardNo, birthday }
    try {
      await unwrap(userInfoUpdate(profile))
    } finally {
      draft.value = {}
    }
    accept(profile)
    void loader.reload()
  })

  async function setBirthday(birthday: string) {
    if (loader.data?.birthday) await showModal({ title: '生日不可修改', content: '', showCancel: false })
    else await userInfoSave({ birthday })
  }

  return { loader, userInfo, accept, userInfoSave, setBirthday }
}
