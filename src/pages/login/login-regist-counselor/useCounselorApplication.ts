/*
 * Holds what a counselor application needs and sends it in two steps: `sendCode` has a code sent
 * to the phone, then `submit` sends the fields together with that code. The fields live in `form`,
 * with the code and the consent beside it, while the badge picture writes its uploaded address
 * back into `form`. `fill` may replace all fields with those of an earlier application. Both steps
 * check their input before sending, and both report a number that already belongs to a counselor
 * through `onKnown`.
 */
import { computed, reactive, ref } from 'vue'
import { type CounselorApplication, type CounselorReviewDetail, registCounselor } from '@/api/registCounselor'
import { checkPhoneNumber } from '@/common/commonUtil'
import { RequestFailure } from '@/common/failure'
import { generateSignInfo } from '@/common/generateSignInfo'
import { hex_md5 } from '@/common/hexMd5'
import * as loading from '@/common/loading'
import { post } from '@/common/request'
import { getItem, setItem } from '@/common/storage'
import * as toast from '@/common/toast'
import { setToken } from '@/common/token'
import { useCountDown } from '@/components/common/form/useCountDown'
import { useForm } from '@/components/common/form/useForm'
import { smallDataUrl, usePictureUploads } from '@/components/common/form/usePictureUploads'
import { afterLogin } from '@/mixin/afterLogin'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/**
 * `fill` starts from this too, so fields it does not name, such as InviteCode, go back to blank.
 */
const blank = {
  DoctorName: '',
  Sex: '男',
  BirthDate: '2020-01-01 00:00:00',
  DoctorTitle: '',
  DoctorPosition: '',
  Certificate: '',
  HospitalProvince: '',
  HospitalCity: '',
  HospitalProvinceAndCity: '',
  HospitalName: '',
  HospitalDepartment: '',
  HospitalTel: '',
  InviteCode: '',
  Mobile: '',
} satisfies Omit<CounselorApplication, 'Pwd' | 'PwdConfirm' | 'SmsCode'>

/** How many applications this phone has sent, for all its users together. */
const countKey = 'REGIST_COUNSELOR_TIME'
const maxRegistTime = 5

/**
 * Needs the text as well as the code, because a 500 also comes with other refusals. If the server
 * words this message differently, `onKnown` is no longer called.
 */
const isCounselorAlready = (failure: unknown) =>
  failure instanceof RequestFailure && failure.code === 500 && failure.text.includes('已经是咨询师')

/** The form to become a counselor. `onKnown` is called when the phone number already belongs to one. */
export function useCounselorApplication({ onSent, onKnown }: { onSent: () => void; onKnown: () => void }) {
  const form = reactive({ ...blank })
  /** Apart from the form, so that the code is never kept on the phone. */
  const SmsCode = ref('')
  const isAgreed = ref(false)
  const screen = useScreen()
  const { isCountDown, countDownText, startCountDown } = useCountDown()

  const badge = usePictureUploads(
    computed({
      // The uploads work on a list, the form on one address. Removing the picture sets an empty
      // list, and the default turns that into a blank Certificate.
      get: () => (form.Certificate ? [form.Certificate] : []),
      set: ([address = '']) => (form.Certificate = address),
    }),
    uploadBadge,
    { most: 1 },
  )

  const phoneFault = () => (form.Mobile ? !checkPhoneNumber(form.Mobile) && '请输入正确的手机号' : '请输入手机号')
  const { faults, check } = useForm({
    DoctorName: () => !form.DoctorName.trim() && '请输入真实姓名',
    HospitalName: () => !form.HospitalName.trim() && '请输入医院名',
    Certificate: () => badge.fault('请上传证件信息'),
    Mobile: phoneFault,
    SmsCode: () => !SmsCode.value && '请输入手机验证码',
    agreement: () => !isAgreed.value && '请同意咨询师注册协议',
  })

  /** Fills in an earlier application. */
  function fill(detail: CounselorReviewDetail): void {
    const { sfmc, csmc } = detail
    // Later sources win, so the application overrides the blanks. Joining only the parts that
    // exist avoids a stray space: with no province, '广州市' stays '广州市'.
    Object.assign(form, blank, {
      Mobile: detail.zxssj,
      DoctorName: detail.zxsmc,
      Sex: detail.zxsxb || blank.Sex,
      BirthDate: detail.csrq || blank.BirthDate,
      DoctorPosition: detail.zw,
      Certificate: detail.zz,
      HospitalProvince: sfmc,
      HospitalCity: csmc,
      HospitalProvinceAndCity: [sfmc, csmc].filter(Boolean).join(' '),
      HospitalName: detail.yymc,
      HospitalDepartment: detail.HospitalDepartment,
    })
  }

  const [sendCode] = useAction(async () => {
    if (!check('Mobile')) return
    const phone = form.Mobile
    try {
      await loading.show(
        '发送中..',
        post(registCounselor.RegisterSmsCode, { registerToken: '', phone, ...generateSignInfo(phone) }),
      )
    } catch (failure) {
      if (isCounselorAlready(failure)) onKnown()
      // Thrown on even after `onKnown`, which also skips the countdown, so a failed request does
      // not make the user wait for the next try.
      throw failure
    }
    startCountDown()
    toast.show('发送成功')
  })

  async function mayRegister(): Promise<boolean> {
    // Read before sending: a stored 5 still lets a sixth application out, a stored 6 does not.
    if (Number(getItem(countKey)) <= maxRegistTime) return true
    await screen.showModal({ title: '提示', content: '设备异常,请更换设备后重试', showCancel: false })
    return false
  }

  const [submit, isSending] = useAction(async () => {
    if (!check('DoctorName', 'HospitalName', 'Certificate', 'Mobile', 'SmsCode')) return
    if (!(await mayRegister()) || !check('agreement')) return
    const Pwd = hex_md5('')
    let token: string
    try {
      token = await loading.show(
        '审核中',
        post(registCounselor.RegisterDoctor, { ...form, Pwd, PwdConfirm: Pwd, SmsCode: SmsCode.value }),
      )
    } catch (failure) {
      if (isCounselorAlready(failure)) onKnown()
      throw failure
    }
    // Counted only once the server has answered, but before the screen is looked at, so an
    // application whose sender has left counts as well.
    setItem(countKey, Number(getItem(countKey)) + 1)
    onSent()
    if (!screen.isOpen()) return toast.show('咨询师申请已提交，请用申请的手机号登录')
    setToken(token)
    // Not awaited yet: `afterLogin` may close this screen at once, and the toast should not wait
    // for the rest of its work.
    const pushService = afterLogin()
    if (!screen.isOpen()) toast.show('申请已提交') // with another phone number the user is in another account now
    await pushService
  })

  return { form, badge, SmsCode, isAgreed, faults, isCountDown, countDownText, fill, sendCode, submit, isSending }
}

async function uploadBadge(file: string, { signal }: { signal?: AbortSignal }): Promise<string> {
  const address = await post(registCounselor.UpCert, { piccode: await smallDataUrl(file) })
  // A picture that was removed or replaced during its upload finishes silently, so the user sees
  // one message for the badge that counts.
  if (!signal?.aborted) toast.show('处理成功')
  return address
}
