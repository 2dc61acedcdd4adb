/*
 * Holds the one video of a post from its choice to its id. The chosen file is kept in a reactive
 * object, which the upload fills with progress and finally with the id; a filled id makes later
 * calls skip the upload. When the owning scope ends, the wait for the upload ends too and the
 * temporary file is removed.
 */
import { onScopeDispose, reactive, ref } from 'vue'
import { videoUploadEndpoints } from '@/api/videoUpload'
import * as loading from '@/common/loading'
import { convertTofullPath } from '@/common/pathUtil'
import { post } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { canUploadVideo, uploadVideo } from '@/nativeplugins/aliYunVideoPlugin'
import { checkCameraPermission, checkStoragePermission } from '@/nativeplugins/permissionAndroidPlugin'
import { fileName, removeTemporaryFile } from '@/platform/files'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { useScreen } from '@/platform/page'
import { chooseVideo } from '@/platform/pictures'

const mostSeconds = 300

interface PickedVideo {
  /** The file on the phone. */
  path: string
  name: string
  /** How much of it is sent, in per cent. */
  progress: number
  /** The video service's id; empty until the video is there. */
  id: string
}

/** The one video of a post: chosen from the phone, and sent once. */
export function useVideoUpload() {
  const video = ref<PickedVideo>()
  const screen = useScreen()
  const tell = (content: string) => screen.showModal({ content, showCancel: false })
  let leave = (): void => {}
  // The promise's function runs at once, so `leave` is the real resolver before anyone can call
  // it.
  const hasLeft = new Promise<void>((resolve) => (leave = resolve))

  const [select] = useAction(async () => {
    checkCameraPermission({ success: () => checkStoragePermission() })
    const { tempFilePath: path, durationSeconds } = await chooseVideo()
    // Exactly 300 seconds pass; 300.5 do not, and their file is removed as nothing else refers to
    // it.
    if (durationSeconds > mostSeconds) {
      removeTemporaryFile(path)
      await tell('您好,平台目前只支持5分钟之内的视频上传')
    } else video.value = reactive({ path, name: fileName(path), progress: 0, id: '' })
  })

  function remove(): void {
    if (video.value) removeTemporaryFile(video.value.path)
    video.value = undefined
  }

  /** Gives the video's id. If there is none, it has told the user why and gives undefined. */
  async function upload(): Promise<string | undefined> {
    // Kept for the whole call, so the id read at the end belongs to the video that was sent, even
    // if `video` has changed meanwhile.
    const picked = video.value
    if (!picked) await tell('请您选择要发表的视频')
    else if (!canUploadVideo()) toast.show('当前设备不支持上传视频')
    else if (!picked.id) await loading.show('上传视频', Promise.race([send(picked), hasLeft]))
    // Still empty if the user left first. A failed upload does not get here: its error goes to the
    // caller.
    return picked?.id || undefined
  }

  onScopeDispose(() => {
    leave()
    remove()
  })
  // Unwraps the ref, so users read `video` without `.value`.
  return reactive({ video, select, remove, upload })
}

async function send(picked: PickedVideo): Promise<void> {
  const { path, name } = picked
  // Asked for on each attempt; a ticket from a failed one is not used again.
  const ticket = await post(videoUploadEndpoints.CreateTick, { Title: name, FileName: name })
  try {
    const reportedId = await new Promise<string>((success, fail) =>
      uploadVideo({
        ...ticket,
        VideoPath: convertTofullPath(path),
        VideoName: name,
        success,
        fail: (message) => fail(new DeviceFailure('failed', message || '视频上传失败')),
        // `picked` is the reactive object, so each report shows on the screen.
        process: (percent) => (picked.progress = percent),
      }),
    )
    // Set only after success. An empty or absent report falls back on the ticket's id.
    picked.id = reportedId || ticket.VideoId
  } finally {
    // Runs after success and failure alike, so a new attempt does not begin at the old percentage.
    picked.progress = 0
  }
}

export type VideoUpload = ReturnType<typeof useVideoUpload>
