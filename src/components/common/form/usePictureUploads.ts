import { computed, onScopeDispose, reactive, type Ref, shallowRef, watch } from 'vue'
import { RequestFailure, tellFailure } from '@/common/failure'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { checkCameraPermission, checkStoragePermission } from '@/nativeplugins/permissionAndroidPlugin'
import { readDataUrl, readFile, removeTemporaryFile } from '@/platform/files'
import type { FileUpload } from '@/platform/http'
import { takeLeftPhoto } from '@/platform/media/behindCamera'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import { chooseImages, compressImage, removeNotes } from '@/platform/pictures'

interface Picture {
  key: number
  /** The picture to show: its file on the phone, or its address. */
  url: string
  /** Its address on the server. Empty until the picture has arrived there. */
  address: string
  /** Per cent, 0 to 99. Undefined if the phone does not tell how much has been sent. */
  progress?: number
  hasFailed: boolean
  /** The phone cannot read the picture, so trying again is of no use. */
  isUnreadable: boolean
  /** Ends the transfer. */
  stop: () => void
}

type Send = (file: string, options: Pick<FileUpload, 'onProgress' | 'signal'>) => Promise<string>

const mostBytes = 10 * 1024 * 1024
const knownType = /^image\/(png|jpeg|webp)$/

/**
 * The pictures of a form. Each is sent as soon as it is chosen. `addresses` is the form's field, which gets the addresses of
 * those that have arrived, in the order of the grid. At most five are taken, unless `most` says otherwise. In setup, with
 * `<PictureUploads :uploads="pictures" />`:
 *
 *     const pictures = usePictureUploads(toRef(form, 'photos'), (file, options) => upload(uploadPhoto, file, options))
 */
export function usePictureUploads(addresses: Ref<readonly string[]>, send: Send, { most = 5 } = {}) {
  const pictures = shallowRef<readonly Picture[]>([])
  const room = computed(() => most - pictures.value.length)
  const isSending = computed(() => pictures.value.some(({ address, hasFailed }) => !address && !hasFailed))
  let lastKey = 0

  const picture = (given: Pick<Picture, 'url'> & Partial<Picture>): Picture =>
    reactive({
      key: ++lastKey,
      address: '',
      hasFailed: false,
      isUnreadable: false,
      stop: () => {},
      ...given,
    })
  const arrived = (): string[] => pictures.value.flatMap(({ address }) => address || [])

  function follow(given: readonly string[]): void {
    if (given.join('\n') === arrived().join('\n')) return
    const stored = given.map((address) => picture({ url: address, address }))
    pictures.value = [...stored, ...pictures.value.filter(({ address }) => !address)]
  }

  const [add] = useAction(async () => {
    checkCameraPermission({ success: () => checkStoragePermission() })
    const files = await chooseImages({ count: room.value })
    for (const file of files.slice(0, room.value)) {
      await take(file)
      removeTemporaryFile(file)
    }
  })
  const [addLeftPhoto] = useAction(async () => {
    const photo = await takeLeftPhoto()
    if (!photo || room.value <= 0) return
    await take(photo)
    removeTemporaryFile(photo)
  })
  void addLeftPhoto()

  /** Adds a picture that is on the phone. Its file is not removed. */
  async function take(file: string): Promise<void> {
    const { type, size } = await readFile(file)
    if (!knownType.test(type)) toast.show('请选择png、jpg、jpeg或webp格式的图片')
    else if (size > mostBytes) toast.show('图片不能超过10MB')
    else {
      const added = picture({ url: await removeNotes(file) })
      pictures.value = [...pictures.value, added]
      void transfer(added)
    }
  }

  async function transfer(sent: Picture): Promise<void> {
    const controller = new AbortController()
    Object.assign(sent, { progress: undefined, hasFailed: false, stop: () => controller.abort() })
    try {
      const onProgress = (percent: number) => (sent.progress = Math.min(percent, 99)) // the rest is the server's answer
      const address = await send(sent.url, { onProgress, signal: controller.signal })
      if (controller.signal.aborted) return
      if (!address) throw new Error('The server has not said where the picture is')
      sent.address = address
      addresses.value = arrived()
    } catch (failure) {
      if (controller.signal.aborted) return
      console.warn('A picture was not sent', failure)
      sent.hasFailed = true
      sent.isUnreadable = failure instanceof DeviceFailure
      if (sent.isUnreadable || (failure instanceof RequestFailure && failure.kind === 'refused')) tellFailure(failure)
    }
  }

  function remove(removed: Picture): void {
    removed.stop()
    removeTemporaryFile(removed.url)
    pictures.value = pictures.value.filter((other) => other !== removed)
    addresses.value = arrived()
  }

  /** A rule for `useForm`, for forms that need a picture. It gives the text `missing` if there is none. */
  function fault(missing: string): string | false {
    const has = (state: 'hasFailed' | 'isUnreadable') => pictures.value.some((sent) => sent[state])
    if (isSending.value) return '图片正在上传，请稍候'
    if (has('isUnreadable')) return '图片无法读取，请换一张'
    if (has('hasFailed')) return '图片上传失败，请重新上传'
    return !addresses.value.length && missing
  }

  watch(addresses, follow, { immediate: true })
  onScopeDispose(() => {
    for (const { stop, url } of pictures.value) {
      stop()
      removeTemporaryFile(url)
    }
  })

  return reactive({
    pictures,
    room,
    isSending,
    hasFailed: computed(() => pictures.value.some(({ hasFailed }) => hasFailed)),
    fault,
    add,
    take,
    retry: transfer,
    remove,
  })
}

export type PictureUploads = ReturnType<typeof usePictureUploads>

/** Makes a picture smaller and gives it as a data URL, for servers that take pictures as texts. */
export async function smallDataUrl(file: string): Promise<string> {
  const small = await compressImage(file)
  try {
    return await readDataUrl(small)
  } finally {
    removeTemporaryFile(small)
  }
}
