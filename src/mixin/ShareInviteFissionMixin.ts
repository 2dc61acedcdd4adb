import { inviteEndpoints } from '@/api/invite'
import { getShop, postShop } from '@/common/request'
import { isDoctor, isLogin } from '@/common/storage'

/**
 * The invite-launch id that a shared mini-program path carries, so that the invite activity can count who comes through it.
 * A share never waits for more than the answer: whatever fails ends in 0.
 */
export async function getInviteLaunchID(channel = ''): Promise<number> {
  if (!isLogin() || isDoctor()) return 0 // the shop would ask a guest who only looks to log in
  const inviteRuleID = await getInviteRuleID()
  try {
    return await postShop(inviteEndpoints.InsertInviteLaunch, { chanel: channel, inviteRuleID }, { quiet: true })
  } catch (error) {
    console.log('InsertInviteLaunch', error)
    return 0
  }
}

async function getInviteRuleID(): Promise<number> {
  try {
    return (await getShop(inviteEndpoints.GetInviteRule, undefined, { quiet: true }))?.ID ?? 0
  } catch (error) {
    console.log('GetInviteRule', error)
    return 0
  }
}
