import { checkLogin } from '@/common/loginUtil'
import { isDoctor } from '@/common/storage'
import type { PageUrl } from '@/platform/navigation'
import type { ScreenHandle } from '@/platform/screenHandle'

interface AccountRow {
  title: string
  forCounselors?: true
  open: (screen: ScreenHandle, headimg: () => string | undefined) => void
}

/** What needs a login asks for it first. */
const withLogin =
  (open: AccountRow['open']): AccountRow['open'] =>
  (screen, headimg) =>
    checkLogin({ success: () => open(screen, headimg) })

export const accountRows: readonly AccountRow[] = [
  {
    title: '头像设置',
    open: withLogin((screen, headimg) =>
      screen.open('/pages/my/setting/user-avatar/user-avatar', { headImage: headimg() }),
    ),
  },
  {
    title: '账户管理',
    open: withLogin((screen) => screen.open('/pages/my/setting/account-manage/account-manage')),
  },
  {
    title: '个人信息设置',
    // Whoever has just logged in may turn out to be a counselor.
    open: withLogin((screen) =>
      screen.open(isDoctor() ? '/pages/doctor/info/doctor-info' : '/pages/patient/patient-base-info/patient-base-info'),
    ),
  },
  {
    title: '首页偏好设置',
    forCounselors: true,
    open: withLogin((screen) => screen.open('/pages/my/setting/home-setting/home-setting')),
  },
  { title: '我的收货地址', open: withLogin((screen) => screen.open('/pages/shop/user/address/address')) },
  { title: '修改密码', open: withLogin((screen) => screen.open('/pages/my/setting/user-password/user-password')) },
  { title: '投诉反馈', open: withLogin((screen) => screen.open('/pages/my/setting/feedback/feedback')) },
]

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
] satisfies { title: string; forCounselors?: true; url: PageUrl }[]
