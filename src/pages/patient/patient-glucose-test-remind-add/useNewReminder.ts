/*
 * Holds the form for a new glucose reminder and sends it. `save` first makes sure that the user
 * follows the WeChat account, then checks the form, and only then sends. `newRecord` gives
 * `useRecordChanges` what it needs to recognise a reminder whose answer was lost. After success
 * the list is told before the screen closes.
 */
import { ref } from 'vue'
import type { GlucosePeriod } from '@/api/glucose'
import { type GlucoseReminder, glucoseRemindEndpoints, type NewGlucoseReminder } from '@/api/glucoseRemind'
import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

const tellList = () => events.emit('SAVE_REMIND_SUCCESS', {})
const fetchReminders = () => getNew(glucoseRemindEndpoints.listReminds)

const newRecord: NewRecord<NewGlucoseReminder, GlucoseReminder> = {
  send: (reminder) => postNew(glucoseRemindEndpoints.createRemind, reminder),
  async find({ time, sjd, remark }) {
    // Cuts off the date and the seconds: "2021-01-01 10:00:00" becomes "10:00", which is then
    // looked for within `sugar_time`.
    const clock = time.slice('2021-01-01 '.length, -':00'.length)
    const reminders = await fetchReminders()
    return reminders.filter(
      (reminder) => reminder.sugar_time.includes(clock) && reminder.sjd === sjd && reminder.remark === remark,
    )
  },
  idOf: ({ id }) => id,
  // `find` compares only time, period and remark, so it can also hit a reminder that existed
  // before; these ids tell such older ones apart.
  earlier: async () => (await fetchReminders()).map(({ id }) => id),
  withdraw: ({ id }) => postNew(glucoseRemindEndpoints.delRemind, { id }),
}

export function useNewReminder() {
  /** "hh:mm:00", or empty. */
  const time = ref('')
  const period = ref<GlucosePeriod>()
  const remark = ref('')
  /** Reminders come by WeChat, so the user is asked to follow the company's account first. */
  const isInviting = ref(false)
  const follow = useLoaded(() => getNew(noticeSettingEndpoints.isSubWx))
  const changes = useRecordChanges(tellList)
  const screen = useScreen()

  const { faults, check } = useForm({
    time: () => !time.value && '请选择提醒时间',
    period: () => !period.value && '请选择测血时间段',
  })

  const [save, isSaving] = useAction(async () => {
    if (!follow.data) await loading.show('加载中', follow.reload()) // the user may have followed it a moment ago
    // Comes before the form check, so a user who does not follow the account is invited even while
    // fields are empty.
    isInviting.value = !follow.data
    if (isInviting.value || !check() || !period.value) return
    // The endpoint gets a full date and time, but only the clock part comes from the user; the day
    // is fixed.
    const reminder = { time: `2021-01-01 ${time.value}`, sjd: period.value, remark: remark.value }
    await loading.show('保存中', changes.enter(reminder, newRecord))
    toast.show('保存成功')
    tellList()
    screen.close()
  })

  return { time, period, remark, isInviting, faults, save, isSaving }
}
