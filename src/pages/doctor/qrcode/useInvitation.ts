import { ref, shallowRef } from 'vue'
import { isYes } from '@/api/answers'
import { consultantInfoEndpoints } from '@/api/counselorProfile'
import { counselorWorkEndpoints } from '@/api/workload'
import { networkProblem } from '@/common/failure'
import * as loading from '@/common/loading'
import { asUser } from '@/common/loginUtil'
import { makeSure } from '@/common/makeSure'
import { getNew, getStore, postNew } from '@/common/request'
import { getItem, setUserItem } from '@/common/storage'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { writeAddress } from '@/platform/writeAddress'
import { invitationTitle } from './drawInvitation'

const showNameKey = 'qrcode_share_show_name'

/** The code by which patients join the counselor, and the settings for it. */
export function useInvitation() {
  let isFreshen: 0 | 1 = 0
  /** The picture of the code cannot be loaded, or the code has expired. */
  const isFail = ref(false)
  const code = useLoaded(
    asUser(async () => {
      const { ProQRCode } = await getStore(counselorWorkEndpoints.GetQrCodeProgram, { isFreshen })
      isFail.value = !ProQRCode
      // A renewed code has the same address. `v` keeps the old picture from being shown.
      return ProQRCode && writeAddress(ProQRCode, { v: Math.random() })
    }),
  )
  /** The other questions wait for the code, since before it there may be no login. */
  const known = () => (code.data === undefined ? undefined : true)
  const profile = useLoaded(() => getNew(consultantInfoEndpoints.getConsultantInfo), { of: known })
  const notice = useLoaded(
    async () => ({ isOn: await getNew(counselorWorkEndpoints.getConsultantMessageSmsSubScancodeStatus) }),
    { of: known, editable: true },
  )
  const showsName = ref(isYes(getItem(showNameKey)))

  async function refresh(): Promise<void> {
    isFreshen = 1
    await loading.show('加载中..', code.reload())
    isFreshen = 0
  }

  const [setNotice, isSettingNotice] = useAction(async (status: boolean) => {
    const shown = notice.data
    if (!shown) return
    shown.isOn = status
    const isSet = async () => (await notice.reload()) && notice.data?.isOn === status
    try {
      await makeSure(() => postNew(counselorWorkEndpoints.setConsultantMessageSmsSubScancodeStatus, { status }), isSet)
    } catch (failure) {
      shown.isOn = !status
      throw failure
    }
    toast.show('设置成功')
  })

  function setShowsName(isShown: boolean): void {
    showsName.value = isShown
    setUserItem(showNameKey, isShown)
  }

  /** The invitation that is open now. */
  const invitation = shallowRef<{ action: 'save' | 'share'; title: string }>()
  const [invite] = useAction(async (action: 'save' | 'share') => {
    const isNameKnown = !showsName.value || !!profile.data || (await loading.show('加载中', profile.reload()))
    if (!isNameKnown) return toast.show(profile.refusal || networkProblem)
    invitation.value = { action, title: invitationTitle(showsName.value ? (profile.data?.name ?? '') : undefined) }
  })

  return { code, isFail, refresh, notice, setNotice, isSettingNotice, showsName, setShowsName, invitation, invite }
}
