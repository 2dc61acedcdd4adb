import { isDoctor } from '@/common/storage'
import type { PlainUrl } from '@/platform/navigation'

interface Row {
  title: string
  forCounselors?: true
  url: PlainUrl
}

/** Each needs a login. */
export const accountRows = [
  { title: '账户管理', url: '/pages/my/setting/account-manage/account-manage' },
  {
    title: '个人信息设置',
    // Read after the login, as a guest may turn out to be a counselor.
    get url() {
      return isDoctor() ? '/pages/doctor/info/doctor-info' : '/pages/patient/patient-base-info/patient-base-info'
    },
  },
  { title: '首页偏好设置', forCounselors: true, url: '/pages/my/setting/home-setting/home-setting' },
  { title: '我的收货地址', url: '/pages/shop/user/address/address' },
  { title: '修改密码', url: '/pages/my/setting/user-password/user-password' },
  { title: '投诉反馈', url: '/pages/my/setting/feedback/feedback' },
] satisfies Row[]

export const statementRows = [
  {
    title: '咨询师协议',
    forCounselors: true,
    url: '/pages/login/login-regist-counselor-protocol/login-regist-counselor-protocol',
  },
  { title: '用户协议', url: '/pages/my/setting/user-protocol/user-protocol' },
  { title: '隐私条款', url: '/pages/my/setting/user-agreement/user-agreement' },
  { title: '免责声明', url: '/pages/my/setting/quorvel-disclaimer/quorvel-disclaimer' },
  { title: '关于我们', url: '/pages/my/setting/about-us/about-us' },
] satisfies Row[]
