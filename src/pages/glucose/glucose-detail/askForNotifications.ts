/*
 * Runs the shared notification request with the patient page's own storage key and its texts for
 * request, refusal and settings.
 */
import * as shared from '@/mixin/askForNotifications'

export const askForNotifications = (screen: shared.Asker): Promise<void> =>
  shared.askForNotifications(screen, {
    requestedKey: 'isPatientNotifyRequestPermissonShow',
    request: '允许沃岚糖小帆通知；您的测血糖的提醒，血糖数据信息，我们将第一时间通知您。',
    refused: '您好,开启APP通知权限,可以及时收到您血糖数据通知,请您到APP应用详情的权限管理中手动开启',
    settings: '请打开手机中的通知设置，允许沃岚糖小帆通知；您专属咨询师的留言或测血糖的提醒，我们将第一时间通知您。',
  })
