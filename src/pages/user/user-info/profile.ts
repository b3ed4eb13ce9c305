import { computed, ref } from 'vue'
import { userInfoGet, userInfoUpdate, type Profile } from '@/api/account'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { checkForm } from '@/composables/form-checks'
import { useLoader } from '@/composables/loader'
import { useNavigation } from '@/composables/navigation'
import { useSubmit } from '@/composables/submit'
import { ask, showModal } from '@/platform/dialogs'
import { onHide, refreshShown } from '@/platform/pages'
import { updateUser, type UserInfo } from '@/store/user'
import { chineseDate } from '@/utils/date'

/** What has changed since `earlier`. */
const changesSince = (earlier: Profile, now: Profile): Profile =>
  Object.fromEntries(
    Object.entries(now).filter(([field, value]) => value !== earlier[field as keyof Profile]),
  )

/** The server saves all fields at once, so the others are loaded first: another phone may have changed them. */
async function saveOnly(changes: Profile): Promise<Profile> {
  const { id, nickName, sex, headimgUrl, idCardNo, birthday } = {
    ...(await unwrap(userInfoGet())),
    ...changes,
  }
  const profile = { id, nickName, sex, headimgUrl, idCardNo, birthday }
  await unwrap(userInfoUpdate(profile))
  return profile
}

/** The user's profile, which is saved with every change. */
export function useProfile() {
  const { isOnTop } = useNavigation()
  /** Changes that are being saved, or that wait for a required field. */
  const draft = ref<Profile>({})
  const loader = useLoader(() => unwrap(userInfoGet()), { loadOn: 'show', signedInOnly: true })
  const userInfo = computed<UserInfo>(() => ({ ...loader.data, ...draft.value }))

  /** Shows and stores values that the server has confirmed. */
  function accept(changes: UserInfo) {
    loader.data = { ...loader.data, ...changes }
    updateUser({ id: loader.data.id, ...changes })
  }

  const { busy, submit: saveDraft } = useSubmit(async () => {
    // Changes that the user makes during a save are sent with the next one.
    while (Object.keys(draft.value).length) {
      const { headimgUrl, nickName, sex } = userInfo.value
      const isComplete = checkForm(
        { failsIf: !headimgUrl, message: '请上传头像' },
        { failsIf: !nickName, message: '请填写昵称' },
        { failsIf: !sex, message: '请选择性别' },
      )
      if (!isComplete) return

      const sent = draft.value
      const saved = await attempt(saveOnly(sent))
      draft.value = changesSince(sent, draft.value)
      if (saved) accept(saved)
    }
    if (isOnTop()) void loader.reload()
    else refreshShown()
  })

  function userInfoSave(changes: Profile) {
    draft.value = { ...draft.value, ...changes }
    return saveDraft()
  }

  // Opening the phone's picker also hides the app. The changes that wait for its picture must not be dropped then.
  onHide(() => {
    if (!isOnTop() && !busy.value) draft.value = {}
  })

  async function setBirthday(birthday: string) {
    if (loader.data?.birthday) await showModal({ title: '生日不可修改', content: '', showCancel: false })
    else if (await ask(`确认生日是${chineseDate(birthday)}吗？保存后不可修改`))
      await userInfoSave({ birthday })
  }

  return { loader, userInfo, accept, userInfoSave, setBirthday }
}
