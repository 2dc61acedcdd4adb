/*
 * Loads the logged-in counselor's profile into a form, keeps a draft of it and saves the changes.
 * Loading also fills `stored`, so the page has the server's record beside the form. On saving,
 * `writeProfile` merges the form with the server's record, so that fields left alone keep their
 * stored values. Other pages hear of a change through the event 'refreshMyPage'.
 */
import { shallowRef } from 'vue'
import { consultantInfoEndpoints, type CounselorProfile } from '@/api/counselorProfile'
import { umaAppMyEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEditedRecord } from '@/mixin/useEditedRecord'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import { readProfile, writeProfile } from './profileForm'

/** The logged-in counselor's own profile. Only one that was loaded can be saved. */
export function useProfile() {
  const screen = useScreen()
  const stored = shallowRef<CounselorProfile>()
  // The loader assigns and returns the same record: `stored` keeps it as the server gave it, while
  // `readProfile` turns it into texts for the form.
  const { record: profile, save: saveChanges } = useEditedRecord(
    async () => (stored.value = await getNew(consultantInfoEndpoints.getConsultantInfo)),
    { read: readProfile, freeTexts: ['nickname', 'introduction'] },
  )
  const draft = useDraft('counselor profile', () => profile.data)
  const { check } = useForm({}) // the number fields check themselves
  const tellOthers = () => events.emit('refreshMyPage', {})
  const changes = useRecordChanges(tellOthers)

  // The steps after the request run only if it succeeds. A failure leaves the screen open, with
  // what was typed still in the form.
  const [save, isSaving] = useAction(async () => {
    await loading.show(
      '加载中...',
      saveChanges(
        (form, now) =>
          changes.change(() => postNew(consultantInfoEndpoints.setConsultantInfo, writeProfile(form, now))),
        { check },
      ),
    )
    toast.show('成功')
    trigger(umaAppMyEvent.event_me_setting_info, { role: '咨询师' })
    tellOthers()
    screen.close()
  })

  return { profile, stored, draft, save, isSaving }
}
