import { ref } from 'vue'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { hidePermissionRemark, showPermissionRemark } from '@/nativeplugins/permissionAndroidPlugin'
import { onUnload } from '@/platform/page'
import { chooseImages } from '@/platform/pictures'

const remarkAfterMs = 500

declare module '@/common/events' {
  interface AppEvents {
    /** Path of the picture that the user has cut out, for the screen that has opened the cropper. */
    uAvatarCropper: string
  }
}

/** The photo to cut from. While the user chooses the first one, they read why the phone asks for a permission. */
export function usePhotoChoice() {
  const photo = ref('')
  const remark = setTimeout(
    () =>
      void showPermissionRemark(
        '存储空间/照片权限说明',
        '便于您使用该功能选择您的照片/图片/视频/绑定血糖仪及用于更换头像、发布评论/分享/注册等场景',
      ),
    remarkAfterMs,
  )

  function endRemark(): void {
    clearTimeout(remark)
    hidePermissionRemark()
  }

  const [choose] = useAction(async () => {
    try {
      const [chosen] = await chooseImages({ count: 1 })
      if (chosen) photo.value = chosen
    } finally {
      endRemark()
    }
  })

  function refuse(): void {
    photo.value = ''
    toast.show('图片无法读取，请换一张')
  }

  onUnload(endRemark)
  return { photo, choose, refuse }
}
