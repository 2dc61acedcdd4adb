import { computed, reactive, ref } from 'vue'
import { glucoseEndpoints } from '@/api/glucose'
import { postNew } from '@/common/request'
import * as toast from '@/common/toast'

interface Photo {
  /** The picture as a data URL. */
  code: string
  status: 'uploading' | 'failed' | 'stored'
  /** Where the server keeps it. */
  address: string
}

/** The photo of the meter's display. It is uploaded as soon as it is chosen; an answer for one deleted meanwhile is nobody's. */
export function useMeterPhoto() {
  const photo = ref<Photo>()

  async function upload(chosen: Photo): Promise<void> {
    chosen.status = 'uploading'
    try {
      chosen.address = await postNew(glucoseEndpoints.uplaodSugarImg, { code: chosen.code })
      chosen.status = 'stored'
    } catch {
      chosen.status = 'failed'
      toast.orderShow('上传失败')
    }
  }

  return {
    status: computed(() => photo.value?.status),
    address: computed(() => photo.value?.address ?? ''),
    choose([code = '']: string[]) {
      const chosen: Photo = reactive({ code, status: 'uploading', address: '' })
      photo.value = chosen
      void upload(chosen)
    },
    remove() {
      photo.value = undefined
    },
    retry() {
      if (photo.value?.status === 'failed') void upload(photo.value)
    },
  }
}
