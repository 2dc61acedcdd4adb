import { patientReportEndpoints } from '@/api/patientReport'
import { untilAccepted } from '@/common/chatAnswers'
import { SendCard } from '@/common/chatClient'
import { chatMessageType } from '@/common/chatTypes'
import { getCurrentDay } from '@/common/dateFormat'
import { networkProblem, RequestFailure } from '@/common/failure'
import type { BbsuserId, SsoId } from '@/common/ids'
import * as loading from '@/common/loading'
import { getStore } from '@/common/request'
import * as toast from '@/common/toast'
import { homeSchemePictures } from '@/components/pages/homeScheme/pictures'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** Sends a report to its patient, as a card in the chat or through WeChat. Then the screen closes. */
export function useSendScheme(patient: () => { BbsuserId?: BbsuserId; SsoId?: SsoId }) {
  const screen = useScreen()

  async function send(work: () => Promise<void>): Promise<void> {
    await loading.show('发送中', work())
    toast.show('发送成功')
    screen.close()
  }

  const [sendHomeSchemeToQuorvel, isSendingToChat] = useAction(() =>
    send(async () => {
      const { BbsuserId } = patient()
      if (!BbsuserId) throw new RequestFailure('unsent', 'No receiver', { text: '获取患者信息失败' })
      const card = {
        Title: '您有一份【糖尿病自我管理方案】请查收',
        Describe: '糖尿病自我管理方案消息',
        ExtraId: '',
        Type: chatMessageType.homeReport,
        CreateTime: getCurrentDay('yyyy-MM-dd hh:mm:ss'),
        CoverImage: homeSchemePictures.cover,
      }
      await untilAccepted(() => SendCard([BbsuserId], [card]))
    }),
  )

  const [sendHomeSchemeToWeixin, isSendingToWeixin] = useAction(() =>
    send(async () => {
      const { SsoId } = patient()
      if (!SsoId) throw new RequestFailure('unsent', 'No receiver', { text: '发送失败，获取患者信息失败' })
      try {
        await getStore(patientReportEndpoints.SharePatientReport, { ssoId: SsoId, hzbh: 0 })
      } catch (failure) {
        if (!(failure instanceof RequestFailure)) throw failure
        toast.show(`发送失败${failure.text || networkProblem}`)
        failure.isTold = true
        throw failure
      }
    }),
  )

  return { sendHomeSchemeToQuorvel, sendHomeSchemeToWeixin, isSendingToChat, isSendingToWeixin }
}
