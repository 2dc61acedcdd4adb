import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { freeOrderOf } from '../../../../server/freeOrder/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'
import { registCounselor } from '@/api/registCounselor'
import { getAccount, getbbsUserId, getItem, isDoctor, setItem, setUserItem } from '@/common/storage'
import { readFile, saveTemporaryFile } from '@/platform/files'
import { providePlugin } from '@/platform/plugins'

const route = '/pages/login/login-regist-counselor/login-regist-counselor'
const phone = '13700000001'
const countKey = 'REGIST_COUNSELOR_TIME'
const png = 'data:image/png;base64,iVBORw0KGgo='
const heard = hear('refreshIndexPage', 'refreshMyPage', 'LoginSuccess', 'CounselorFreeRefusedPopupClose')

afterEach(() => setItem(countKey, ''))

async function open(as?: Parameters<typeof openApp>[1]) {
  const app = await openApp(route, as)
  await app.sees('验证码（必填）')
  return app
}

const { picture } = vi.hoisted(() => ({ picture: { chosen: [] as string[] } }))
vi.mock('@/platform/pictures', async (original) => ({
  ...(await original<typeof import('@/platform/pictures')>()),
  chooseImages: () => Promise.resolve(picture.chosen),
  compressImage: async (file: string) => saveTemporaryFile(await readFile(file)),
}))

async function fillIn(app: Awaited<ReturnType<typeof open>>, mobile = phone) {
  picture.chosen = [png]
  await app.type('请输入真实姓名', '王小帆')
  await app.type('手动输入或点击右侧选择', '广州市榕江医院')
  await app.tap('添加图片')
  await app.sees('处理成功')
  await app.type('请输入手机号', mobile)
  await app.tap('发送')
  await app.sees('发送成功')
  await app.type('请输入验证码', '246810')
  await app.tap('我已经阅读并同意')
}

it('logs an applicant in, who goes on to the home tab', async () => {
  const app = await open()
  await fillIn(app)
  await Promise.all([app.tap('提交审核'), app.tap('提交审核')])
  await app.tap('开始使用')
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  expect(servers.sentTo(registCounselor.RegisterDoctor)).toMatchObject([
    { DoctorName: '王小帆', Mobile: phone, Pwd: 'd41d8cd98f00b204e9800998ecf8427e', HospitalProvince: '' },
  ])
  expect([isDoctor(), getItem(countKey), heard]).toEqual([
    true,
    1,
    ['refreshIndexPage', 'refreshMyPage', 'CounselorFreeRefusedPopupClose'],
  ])
})

it('tells an applicant who has left that their application has arrived', async () => {
  const app = await open()
  await fillIn(app)
  servers.faults.next(registCounselor.RegisterDoctor, { delayMs: 100 })
  await app.tap('提交审核')
  await app.tap('返回')
  await eventually(() => expect(app.toasts.at(-1)).toContain('申请已提交'))
  expect([isDoctor(), getItem(countKey)]).toEqual([false, 1])
})

it('names what is missing first, sends nothing, and keeps the form but not the code', async () => {
  const app = await open()
  await app.tap('提交审核')
  await fillIn(app)
  await app.tap('我已经阅读并同意')
  await app.tap('提交审核')
  expect(document.querySelector('.field-fault')?.textContent).toBe('请同意咨询师注册协议')
  await app.tap('我已经阅读并同意')
  servers.faults.next(registCounselor.RegisterDoctor, { offline: true })
  await app.tap('提交审核')
  await app.sees('网络连接不稳定，请检查您的网络设置')
  expect([app.toasts[0], getItem(countKey)]).toEqual(['请输入真实姓名', ''])

  await app.tap('返回')
  await open()
  const values = [...document.querySelectorAll('input')].map(({ value }) => value)
  expect(values).toEqual(expect.arrayContaining(['王小帆', '广州市榕江医院', phone]))
  expect(values).not.toContain('246810')
})

it('sends the badge that took the place of one still on its way', async () => {
  const app = await open()
  const [first, second] = [png, 'data:image/png;base64,iVBORw0KGgoA']
  servers.faults.next(registCounselor.UpCert, { delayMs: 100 })
  picture.chosen = [first]
  await app.tap('添加图片')
  await app.tap('删除图片1')
  picture.chosen = [second]
  await app.tap('添加图片')
  await app.sees('处理成功')
  expect(servers.sentTo(registCounselor.UpCert)).toEqual([{ piccode: first }, { piccode: second }])
  expect(app.toasts).toEqual(['处理成功'])
})

it('sends a badge again that has not arrived', async () => {
  const app = await open()
  picture.chosen = [png]
  servers.faults.next(registCounselor.UpCert, { offline: true })
  await app.tap('添加图片')
  await app.tap('重新上传图片1')
  await app.sees('处理成功')
  expect(app.text()).not.toContain('上传失败')
})

it.each([
  [5, '申请已提交'],
  [6, '设备异常,请更换设备后重试'],
])('after %i applications from one phone says "%s"', async (count, text) => {
  setItem(countKey, count)
  const app = await open()
  await fillIn(app)
  await app.tap('提交审核')
  await eventually(() => expect(document.body.innerHTML).toContain(text))
  expect(servers.sentTo(registCounselor.RegisterDoctor)).toHaveLength(count > 5 ? 0 : 1)
})

it.each([
  [1, '审核中', '审核中 请开始使用'],
  [4, '资料已收到，等待审核', '资料已收到，等待审核 请开始使用'],
  [2, '审核通过', '恭喜您！！ 审核成功，请开始使用'],
])('tells an applicant in state %i (%s) how their application stands', async (state, msg, text) => {
  const { users } = servers.world
  const applicant = users.sample('counselorUnderReview')
  applicant.review = { state, remark: '', msg }
  freeOrderOf(applicant).patient = users.sample('patient') // an unused one would keep the dialog away
  const app = await openApp(route, { as: 'counselorUnderReview' })
  await eventually(() => expect(app.text().replaceAll('\n', ' ')).toContain(text))
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
})

it('shows why an application was refused, and takes a better one', async () => {
  const app = await open({ as: 'refusedCounselor' })
  await app.sees('胸牌照片不清晰，请重新拍摄')
  const name = [...document.querySelectorAll('input')].find(({ value }) => value === '蒋晓燕')
  expect(name?.disabled).toBe(false)
  await app.tap('发送')
  await app.type('请输入验证码', '246810')
  await app.tap('提交审核')
  await app.sees('开始使用')
  expect(servers.world.users.sample('refusedCounselor').review.state).toBe(1)
})

it('tells a counselor that the number is known', async () => {
  const app = await open()
  await app.type('请输入手机号', '13800000004')
  await app.tap('发送')
  await app.sees('您已经是咨询师了，请开始使用')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe('pages/login/login/login'))
})

it.each(['arrives', 'is lost'])(
  'leaves a patient who becomes a counselor in the same account: the answer %s',
  async (way) => {
    const app = await open({ as: 'newUser' })
    const account = getAccount()
    await fillIn(app, '13800000001')
    if (way === 'is lost') {
      servers.faults.next(registCounselor.RegisterDoctor, { answerLost: true })
      await app.tap('提交审核')
      await app.sees('网络连接不稳定，请检查您的网络设置')
    }
    await app.tap('提交审核')
    await app.tap(way === 'is lost' ? '确定' : '开始使用')
    await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
    expect([getAccount(), isDoctor()]).toEqual([account, true])
  },
)

it('leaves nothing of a patient on the phone who goes on in another account', async () => {
  const aliases: string[] = []
  const note = (operation: string) => (alias: unknown) => aliases.push(`${operation} ${JSON.stringify(alias)}`)
  onTestFinished(providePlugin('Orvo-YouMengPush', { deleteAlias: note('delete'), addAlias: note('add') }))
  const app = await open({ as: 'patient' })
  const before = getbbsUserId()
  setUserItem('glucose photo', png)
  await fillIn(app)
  await app.tap('提交审核')
  await eventually(() => expect(app.toasts).toContain('申请已提交'))
  await eventually(() => expect(aliases).toHaveLength(2))
  expect(aliases).toEqual([`delete {"bbsUserId":"${before}"}`, `add {"bbsUserId":"${getbbsUserId()}"}`])
  expect([getbbsUserId() === before, getItem('glucose photo')]).toEqual([false, ''])
})
