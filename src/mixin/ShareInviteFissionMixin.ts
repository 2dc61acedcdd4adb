import { inviteEndpoints } from '@/api/invite'
import { getShop, postShop } from '@/common/request'
import { isDoctor, isLogin } from '@/common/storage'

/**
 * Gives the id that is put into the path of a shared mini-program, so that the invite activity can count who comes through
 * it. If anything fails, it gives 0, and the share goes on.
 */
export async function getInviteLaunchID(channel = ''): Promise<number> {
  if (!isLogin() || isDoctor()) return 0 // the shop would make a guest log in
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
