import { ref } from 'vue'
import { inviteEndpoints } from '@/api/invite'
import * as loading from '@/common/loading'
import { asUser, untilLogin } from '@/common/loginUtil'
import { getShop } from '@/common/request'
import { isDoctor } from '@/common/storage'
import { usePagedRows } from '@/components/common/list/usePagedRows'
import { inviteImages } from '@/components/pages/activity/pictures'
import { getInviteLaunchID } from '@/mixin/ShareInviteFissionMixin'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { shareToWeixinFirends } from '@/nativeplugins/youMengSharePlugin'
import { useScreen } from '@/platform/page'

/** The running activity, what it has brought the user, and a card of it for friends. */
export function useInvitation() {
  const screen = useScreen()
  const rule = useLoaded(asUser(() => getShop(inviteEndpoints.GetInviteRule)))
  const amount = useLoaded(
    asUser(() => getShop(inviteEndpoints.GetInviteAmount)),
    { renewed: true },
  )

  const [shareInviteFission] = useAction(async () => {
    await untilLogin()
    const id = await loading.show('加载中', getInviteLaunchID('singlemessage'))
    const why = rule.data === null ? '现在没有进行中的邀请活动' : id ? '' : '本次邀请暂时无法登记'
    // Counselors get nothing for invited friends anyway.
    if (why && !isDoctor()) {
      const sharesStill = await screen.showModal({
        title: '提示',
        content: `${why}，好友通过这张卡片注册，您得不到优惠券。`,
        cancelText: '稍后再试',
        confirmText: '仍要分享',
      })
      if (!sharesStill) return
    }
    const { ShareTitle, ShareIcon } = rule.data ?? {}
    const picture = ShareIcon || inviteImages.share
    shareToWeixinFirends({
      shareInfo: {
        type: 'mini',
        title: ShareTitle || '我在用沃岚糖小帆管理血糖，送你新人控糖大礼包~',
        picture,
        thumb: picture,
        miniProgramPath: `pages/shop/shop-main/shop-main?inviteLaunchID=${id}`,
      },
    })
  })

  return { rule, amount, shareInviteFission }
}

/** The shop answers only the first page, with the number of all friends. */
const mostShown = 999

export function useInvited<Person>(
  load: (page: { currpage: number; pageSize: number }) => Promise<{ data: Person[]; total: number }>,
) {
  const total = ref<number>()
  const list = usePagedRows(
    asUser(async () => {
      const answer = await load({ currpage: 1, pageSize: mostShown })
      total.value = answer.total
      return { rows: answer.data, more: false }
    }),
    { size: mostShown },
  )
  return { list, total }
}
