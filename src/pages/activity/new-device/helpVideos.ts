import { remote } from '@/common/assetsConfig'

const video = (Title: string, film: string, cover: string) => {
  const picture = remote(`/app/img/activity/new-device/${cover}`)
  return { Title, Url: remote(`/app/video/${film}`), ConverImage: picture, ShareImage: picture }
}

/** What the help-video page is opened with. */
export const joiningVideo = video('患者如何扫码参与【居家血糖智能化管理项目】', 'tutorial.mp4', 'video_join.jpg')
export const bindingVideo = video('患者如何绑定血糖仪', 'meter_947.mp4', 'video_bind.jpg')
