/*
 * Drives the two forms for new posts, one with pictures and one with a video, from choosing a file
 * to the closed page. Choosing is replaced by prepared files, while uploads and posts go to the
 * local server, where a fault can be set for the next request. The tests then read which requests
 * were sent and which articles exist, since a lost answer looks like a failure on the screen
 * although the post is out.
 */
import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { articlesOf } from '../../../../server/community/data'
import { communityEndpoints } from '@/api/community'
import { videoUploadEndpoints } from '@/api/videoUpload'
import { notices } from '@/platform/dialogs'
import { saveTemporaryFile } from '@/platform/files'
import { goBack, pageStack, pageUrl } from '@/platform/navigation'
import { chooseImages, chooseVideo } from '@/platform/pictures'
import { providePlugin } from '@/platform/plugins'

// Only the two choosers are replaced; the rest of the module stays real. Each test queues its
// result before it taps, as the mocks give undefined otherwise.
vi.mock('@/platform/pictures', async (original) => ({
  ...(await original<object>()),
  chooseImages: vi.fn(),
  chooseVideo: vi.fn(),
}))

const textPost = '/pages/community/community-main/community-add'
const videoPost = '/pages/community/community-main/community-add-video'
/**
 * A form has closed itself once the top page of the stack is a tab again.
 */
const isClosed = () => eventually(() => expect(pageStack().at(-1)?.isTab).toBe(true))
const photo = () => saveTemporaryFile(new Blob([Buffer.from('89504e470d0a', 'hex')], { type: 'image/png' }), 'meal.png')
const posts = (endpoint: { path: string }) => servers.sentTo(endpoint.path)

/**
 * Opens the form and picks one picture for each entry, in order. A slow one is left under way for
 * a minute, longer than the test needs, while the other two are waited for before the next pick.
 */
async function openWithPictures(...ways: ('sent' | 'refused' | 'slow')[]) {
  const app = await openApp(textPost, { as: 'patient' })
  for (const way of ways) {
    // Has to be set before the tap, because picking a picture starts its upload.
    if (way === 'refused') servers.faults.next(communityEndpoints.UploadImg, { status: 500 })
    if (way === 'slow') servers.faults.next(communityEndpoints.UploadImg, { delayMs: 60_000 })
    vi.mocked(chooseImages).mockResolvedValueOnce([await photo()])
    await app.tap('添加图片')
    if (way === 'sent') await eventually(() => expect(document.querySelector('[role=progressbar]')).toBeNull())
    if (way === 'refused') await app.sees('上传失败')
  }
  return app
}

// A single unfinished picture counts as none and gets the same message. Only when another has
// arrived does the form speak of one still on its way.
it.each([
  ['no picture', [], '请上传文章图片'],
  ['the only picture on its way', ['slow'], '请上传文章图片'],
  ['one more picture on its way', ['sent', 'slow'], '发布失败，图片正在上传中'],
] as const)('posts nothing with %s', async (_, ways, told) => {
  const app = await openWithPictures(...ways)
  await app.tap('发布文章')
  await app.sees(told)
  await app.tap('确定')
  expect(posts(communityEndpoints.CreateArticle)).toEqual([])
})

it('takes no picture for sent whose address is missing in the answer', async () => {
  const app = await openApp(textPost, { as: 'patient' })
  // The code reports success, but without an address there is nothing a post could refer to, so
  // the picture must count as failed.
  servers.faults.next(communityEndpoints.UploadImg, { body: '{"code":0}' })
  vi.mocked(chooseImages).mockResolvedValueOnce([await photo()])
  await app.tap('添加图片')
  await app.sees('上传失败')
})

it('asks before it leaves out a picture that could not be sent', async () => {
  const app = await openWithPictures('refused', 'sent')
  await app.tap('发布文章')
  await app.sees('存在上传失败的图片，是否仍然发布？')
  await app.tap('确定')
  await isClosed()
  // The refused picture was picked first, yet the one that arrived is number 1 on the server. The
  // post holds just that address, and its text may be empty.
  expect(posts(communityEndpoints.CreateArticle)).toEqual([
    { content: '', imgs: [expect.stringContaining('/uploads/1.png')] },
  ])
})

it('keeps a post that was refused, and sends one without an answer no second time', async () => {
  const app = await openWithPictures('sent')
  await app.type('请输入文章内容', '今天的早餐')
  // The first fault rejects the post, so the second tap has to send it again. The second fault
  // loses only the answer, so the third tap has to find the article and send nothing: three taps,
  // two requests.
  for (const fault of [{ status: 500 }, { answerLost: true }]) {
    servers.faults.next(communityEndpoints.CreateArticle, fault)
    const before = posts(communityEndpoints.CreateArticle).length
    await app.tap('发布文章')
    await eventually(() => expect(posts(communityEndpoints.CreateArticle)).toHaveLength(before + 1))
  }
  // The loop waits for the request to go out, not for its end, so the tap is repeated until the
  // form takes it.
  await eventually(() => app.tap('发布文章'))
  await isClosed()
  expect(posts(communityEndpoints.CreateArticle)).toHaveLength(2)
})

// The article with the wrong word is already out when the text is corrected. Sending the new text
// alone would leave two articles, so the old one has to be withdrawn as well.
it('leaves one post where its text was corrected after a lost answer', async () => {
  const app = await openWithPictures('sent')
  await app.type('请输入文章内容', '今天的早参')
  servers.faults.next(communityEndpoints.CreateArticle, { answerLost: true })
  await app.tap('发布文章')
  await eventually(() => expect(posts(communityEndpoints.CreateArticle)).toHaveLength(1))
  await eventually(() => app.type('请输入文章内容', '今天的早餐'))
  await eventually(() => app.tap('发布文章'))
  await isClosed()
  // The newest article comes first, so index 0 is the corrected one.
  const latest = articlesOf(servers.world.users.sample('patient')).map(({ content }) => content)
  expect(latest[0]).toBe('今天的早餐')
  expect(latest).not.toContain('今天的早参')
})

it('keeps a post for its writer alone until it is out, and asks for none twice', async () => {
  const app = await openWithPictures('sent')
  await app.type('请输入文章内容', '很长的文章')
  // Leaves without posting, which is what makes the form keep a draft.
  await goBack()
  const others = await openApp(textPost, { as: 'counselor' })
  await others.sees('发布文章')
  // The draft belongs to the patient, so another user of the same phone finds an empty form.
  expect(document.querySelector('textarea')?.value).toBe('')

  const again = await openApp(textPost, { as: 'patient' })
  await again.sees('已恢复上次未保存的内容')
  expect(document.querySelector('textarea')?.value).toBe('很长的文章')
  servers.faults.next(communityEndpoints.CreateArticle, { answerLost: true })
  await again.tap('发布文章')
  await eventually(() => expect(posts(communityEndpoints.CreateArticle)).toHaveLength(1))
  // Waits until the failure has been reported; leaving earlier would test a post that is still
  // being sent.
  await eventually(() => expect(again.toasts).toHaveLength(1))
  await goBack()
  const last = await openApp(textPost, { as: 'patient' })
  // Opening the form again looks for the article first. It is found, so the user is told that it
  // was saved and the draft is dropped instead of restored.
  await eventually(() => expect(last.toasts).toEqual(['上次填写的内容已保存']))
  expect(document.querySelector('textarea')?.value).toBe('')
})

// Text and picture are taken together or not at all: where the file is gone, the text from the
// address is left out too. The pictures are functions so that the file is saved while the test
// runs, not when the table is read.
it.each([
  ['a curve', async () => photo(), '我的血糖曲线', 1],
  ['a curve whose picture is gone', async () => '/local/files/gone.png', '', 0],
])('begins with %s that was shared', async (_, picture, content, count) => {
  const app = await openApp(pageUrl(textPost, { content: '我的血糖曲线', picture: await picture() }), { as: 'patient' })
  await app.sees('发布文章')
  await eventually(() => expect(document.querySelectorAll('.picture-uploads img')).toHaveLength(count))
  expect(document.querySelector('textarea')?.value).toBe(content)
})

/**
 * Describes a picked video; only the length matters to the tests, and the file is a real temporary
 * one with a name to upload.
 */
const film = async (durationSeconds: number) => ({
  tempFilePath: await saveTemporaryFile(new Blob(['film'], { type: 'video/mp4' }), 'walk.mp4'),
  durationSeconds,
  size: 4,
  width: 16,
  height: 9,
})

it('takes a video of five minutes and none that is longer', async () => {
  const app = await openApp(videoPost, { as: 'patient' })
  // Half a second above the limit of 300 is refused, and exactly 300 is accepted below.
  vi.mocked(chooseVideo).mockResolvedValueOnce(await film(300.5))
  await app.tap('选择视频')
  await app.sees('您好,平台目前只支持5分钟之内的视频上传')
  await app.tap('确定')
  vi.mocked(chooseVideo).mockResolvedValueOnce(await film(300))
  await app.tap('选择视频')
  // This button can be tapped only if the video was taken; removing it brings the choice back.
  await app.tap('删除视频')
  await app.sees('选择视频')
})

// Three attempts with a complete form: the upload fails, then the upload succeeds but the post is
// refused, then the post goes out with the id already obtained. The taps before them check that
// text and video are asked for in turn.
it('uploads a video once, also when its post is refused at first', async () => {
  const uploaded: unknown[] = []
  providePlugin('Orvo-AliYunVideo', {
    uploadVideo({ VideoId, VideoName }: { VideoId: string; VideoName: string }, answer: (result: object) => void) {
      uploaded.push(VideoName)
      // The name is pushed first, so the length is 1 during the first upload, which fails, and 2
      // during the next.
      answer(uploaded.length === 1 ? { code: 'fail', msg: '网络连接已断开' } : { code: 'success', data: VideoId })
    },
  } as never)
  const app = await openApp(videoPost, { as: 'patient' })
  await app.tap('发布文章')
  await app.sees('请输入文章内容')
  await app.tap('确认')
  await app.type('请输入文章内容', '饭后散步')
  await app.tap('发布文章')
  await app.sees('请您选择要发表的视频')
  await app.tap('确定')
  vi.mocked(chooseVideo).mockResolvedValueOnce(await film(12))
  await app.tap('选择视频')
  await app.tap('发布文章')
  await eventually(() => expect(app.toasts).toContain('网络连接已断开'))
  servers.faults.next(communityEndpoints.createVideoArticle, { status: 500 })
  await app.tap('发布文章')
  await eventually(() => expect(posts(communityEndpoints.createVideoArticle)).toHaveLength(1))
  await eventually(() => app.tap('发布文章'))
  await isClosed()
  expect(uploaded).toEqual(['walk.mp4', 'walk.mp4'])
  // Each upload takes a ticket of its own, and the third attempt needs neither.
  expect(posts(videoUploadEndpoints.CreateTick)).toHaveLength(2)
})

it('posts a video under the id of its ticket where the phone reports none', async () => {
  const tickets: string[] = []
  providePlugin('Orvo-AliYunVideo', {
    uploadVideo({ VideoId }: { VideoId: string }, answer: (result: object) => void) {
      tickets.push(VideoId)
      // Reports success without an id, so the post must fall back on the id in the ticket.
      answer({ code: 'success' })
    },
  } as never)
  const app = await openApp(videoPost, { as: 'patient' })
  await app.type('请输入文章内容', '饭后散步')
  vi.mocked(chooseVideo).mockResolvedValueOnce(await film(12))
  await app.tap('选择视频')
  await app.tap('发布文章')
  await isClosed()
  expect(posts(communityEndpoints.createVideoArticle)).toMatchObject([{ videoID: tickets[0] }])
})

it('does not go on showing the upload of a video whose user has left', async () => {
  // Never answers, so the upload would stay under way for ever if leaving did not end the wait.
  const uploadVideo = vi.fn()
  providePlugin('Orvo-AliYunVideo', { uploadVideo } as never)
  const app = await openApp(videoPost, { as: 'patient' })
  await app.type('请输入文章内容', '饭后散步')
  vi.mocked(chooseVideo).mockResolvedValueOnce(await film(12))
  await app.tap('选择视频')
  await app.tap('发布文章')
  await eventually(() => expect(uploadVideo).toHaveBeenCalled())
  expect(notices.loading).toBe('上传视频')
  await goBack()
  await eventually(() => expect(notices.loading).toBeUndefined())
  // Leaving ends the wait without an id, and without one no article may be sent.
  expect(posts(communityEndpoints.createVideoArticle)).toEqual([])
})
