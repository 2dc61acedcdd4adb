import { remote } from '@/common/assetsConfig'

/** Greets a counselor whose application has been sent. */
export const counselorRegistSuccessPopup = remote('/app/img/activity/counselor_regist_success_popup.png')
