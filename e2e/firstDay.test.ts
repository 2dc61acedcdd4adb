import { expect, it } from 'vitest'
import { useBrowser } from '../testing/browser'
import { handOver, type Person } from '../testing/person'

const { open } = useBrowser()

/** From the first start of a new installation to the login. */
async function startLogin(person: Person): Promise<void> {
  await person.tap('同意')
  await person.tap(/^立\s*即\s*登\s*录$/)
}

async function logIn(person: Person): Promise<void> {
  await person.tap('我已经阅读并同意')
  await person.tap('登录')
}

async function enterReading(person: Person, value: 'LOW' | `${number}`): Promise<void> {
  await person.tap('录入血糖')
  await person.tap('确定') // a bound meter sends its readings itself
  if (value === 'LOW') await person.tap('LOW')
  else await person.type('血糖值', value)
  await person.tap('测量时间')
  await person.tap('确认')
  await person.pick('添加图片')
  await person.page.getByLabel('查看图片1').waitFor()
  await person.page.getByLabel('图片1上传中').waitFor({ state: 'detached' }) // until then the form cannot be saved
  await person.tap('保存')
  await person.sees('保存成功')
}

async function say(person: Person, text: string): Promise<void> {
  await person.type('消息', text)
  await person.page.keyboard.press('Enter')
}

/** Holds the button for two seconds, with a microphone that hears one tone. */
async function hum({ page, tap }: Person): Promise<void> {
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => {
      const context = new AudioContext()
      const tone = context.createOscillator()
      const room = context.createMediaStreamDestination()
      tone.connect(room)
      tone.start()
      return Promise.resolve(room.stream)
    }
  })
  await tap('发送语音')
  const button = page.getByRole('button', { name: '按住 说话' })
  const box = (await button.boundingBox()) ?? expect.fail('no button')
  await page.mouse.move(box.x + 50, box.y + 20)
  await page.mouse.down()
  await page.getByText('松开 结束').waitFor()
  await page.waitForTimeout(1300)
  await page.mouse.up()
}

it("a patient's first day with the app, and their counselor's work with them", async () => {
  const wang = handOver(await open())
  const lin = handOver(await open())

  // Mr Wang registers, chooses Dr Lin as his counselor, and gets coupons for a start.
  await startLogin(wang)
  await wang.type('请输入手机号', '13712345678')
  await wang.tap('获取验证码')
  await wang.type('请输入验证码', '246810')
  await logIn(wang)
  await wang.tap('去选择')
  await wang.tap('林佳慧')
  await wang.tap('确定')
  await wang.sees('血糖试条专享券')
  await wang.tap('关闭')

  // He says who he is.
  await wang.tap('我的')
  await wang.tap(/^使用真实姓名/)
  await wang.tap('男')
  await wang.type('请输入姓名', '王小满')
  await wang.tap('下一步')
  await wang.type('出生年份', '1962')
  await wang.type('身高', '168')
  await wang.type('体重', '70.5')
  await wang.tap('下一步')
  await wang.tap('2型')
  await wang.tap('下一步')
  await wang.tap('无以往病史')
  await wang.tap('完成')

  // He binds his meter and measures; what he has entered by mistake he deletes.
  await wang.tap('绑定血糖仪')
  await wang.tap('扫码')
  await wang.tap('血糖仪 ZQ947000001') // what the simulated camera sees
  await wang.tap('绑定')
  await wang.tap('稍后设置')
  await wang.tap('首页')
  await enterReading(wang, '11.8')
  await enterReading(wang, 'LOW')
  await wang.page.locator('[data-latest-reading]').click()
  await wang.tap(/^LOW/)
  await wang.tap('删除')
  await wang.tap('确认')
  await wang.page.locator('.glucose-list .glucose-value', { hasText: 'LOW' }).waitFor({ state: 'detached' })
  await wang.tap(/^11\.8/)
  await wang.type('编辑您的起居生活', '睡前喝了粥')
  await wang.tap('保存')
  await wang.sees('睡前喝了粥')
  await wang.back()

  // Dr Lin sees it and asks.
  await startLogin(lin)
  await lin.tap('账号密码登录')
  await lin.type('请输入账号或手机号', '13800000004')
  await lin.type('请输入密码', 'sample123')
  await logIn(lin)
  await lin.tap('我的患者')
  await lin.tap('我的患者')
  await lin.tap('王小满')
  await lin.sees('11.8')
  await lin.tap('给患者留言')
  await lin.tap('王小满')
  await say(lin, '王先生您好，粥喝了多少？')

  // He answers with a text, on which she advises him, a photo and his voice, and fills in the questionnaire that she sends.
  await wang.tap('消息')
  await wang.tap(/^林佳慧/)
  await wang.sees('粥喝了多少？')
  await say(wang, '<两碗>')
  await lin.sees('<两碗>')
  await say(lin, '一小碗就够了。')
  await wang.sees('一小碗就够了。')
  await wang.tap('更多')
  await wang.pick('照片')
  await lin.tap('查看图片')
  await lin.page.getByRole('dialog').locator('img').first().waitFor()
  await lin.page.keyboard.press('Escape')
  await hum(wang)
  await lin.page.getByRole('button', { name: '语音 2秒' }).waitFor()
  await lin.tap('更多')
  await lin.tap('随访问卷')
  await lin.tap('选择足部自查')
  await lin.tap('发送')
  await wang.tap('[邀您填写]足部自查')
  await wang.page.getByRole('radio', { name: '没有' }).first().click()
  await wang.tap('偶尔')
  await wang.tap('保存')
  await lin.tap('[已填写]足部自查')
  await lin.sees('偶尔')
  await lin.back()

  // She plans when he measures, and he reads it.
  await lin.back(2)
  await lin.tap('血糖监测方案')
  await lin.tap('周一早餐前测量')
  await lin.tap('周三晚餐后测量')
  await lin.tap('保存方案')
  await lin.sees('保存成功')
  await wang.tap('您有新的控糖方案,请注意查看')
  const monday = wang.page.getByRole('row').filter({ has: wang.page.getByRole('rowheader', { name: '周一' }) })
  await monday.getByRole('cell').nth(1).getByText('测量').waitFor()
  await wang.back(2)

  // He needs test strips and buys them with one of his coupons.
  await wang.tap('我的')
  await wang.tap('优惠券')
  await wang.tap('立即使用')
  await wang.tap('沃岚947血糖试条')
  await wang.tap('领券购买')
  await wang.tap('100片')
  await wang.tap('取消') // the app offers a flash sale, which is cheaper still
  await wang.tap('确认')
  await wang.tap('确定') // there is no address yet
  await wang.type('姓名', '王小满')
  await wang.type('手机号码', '13712345678')
  await wang.tap('所在地区：')
  await wang.tap('广东省')
  await wang.tap('广州市')
  await wang.tap('海珠区')
  await wang.type('街道/小区/楼牌号/单元室等', '江湾路8号')
  await wang.tap('保存并使用')
  await wang.sees('-¥20.00')
  await wang.tap('去结算')
  await wang.sees('¥108.00')
  await wang.tap('支付宝支付')
  await wang.tap('支付成功')
  await wang.sees('订单支付成功')
  await wang.tap('关闭') // the dialog with a new coupon
  await wang.tap('查看订单')
  await wang.sees('沃岚947血糖试条')
  await wang.sees('等待发货')

  // Dr Lin sees the purchase, also in her workload, and withdraws what she has earned by it.
  await lin.back()
  await lin.tap('购买记录')
  await lin.sees('沃岚947血糖试条')
  await lin.back(3)
  await lin.tap('工作量')
  await lin.tap('患者订单')
  await lin.tap('购买血糖试纸')
  await lin.sees('王小满')
  await lin.back(2)
  await lin.tap(/可提取工作量/)
  await lin.page.clock.setSystemTime(new Date().setDate(5)) // at the end of a month a warning would come first
  await lin.tap('立即提取')
  await lin.tap('全部提取')
  await lin.tap('发送验证码')
  await lin.type('请输入验证码', '246810')
  await lin.tap('确认提取')
  await lin.tap('确定提取')
  await lin.sees('提现申请已提交')
}, 600_000)
