import { computed, reactive, ref } from 'vue'
import { teamEndpoints } from '@/api/team'
import { onEvent } from '@/common/events'
import { tellFailure } from '@/common/failure'
import { postNew } from '@/common/request'
import { displayUrl, readDataUrl } from '@/platform/files'
import { useScreen } from '@/platform/page'

/** The team's picture. A new one goes to the server as soon as it is cut out, and belongs to the team once that is saved. */
export function useTeamPicture(teamId: number, stored = '') {
  const screen = useScreen()
  /** The address of a new picture on the server. */
  const address = ref('')
  /** The path on the phone of the picture that was cut out last. */
  const cut = ref('')
  const state = ref<'ready' | 'sending' | 'failed'>('ready')
  let latest: Promise<void> = Promise.resolve()

  async function send(path: string): Promise<void> {
    cut.value = path
    state.value = 'sending'
    const isLatest = () => cut.value === path
    try {
      const sent = await postNew(teamEndpoints.uploadTeamImg, { teamId, img: await readDataUrl(path) })
      if (!isLatest()) return
      address.value = sent
      state.value = 'ready'
    } catch (failure) {
      if (!isLatest()) return
      state.value = 'failed'
      tellFailure(failure)
    }
  }

  onEvent('uAvatarCropper', (path) => {
    latest = send(path)
  })

  return reactive({
    shown: computed(() => displayUrl(cut.value || stored)),
    address,
    state,
    choose: () =>
      screen.open('/pages/my/setting/user-avatar-cropper/user-avatar-cropper', {
        destWidth: 350,
        rectWidth: 350,
        fileType: 'jpg',
      }),
    /** Whether the server has the picture that the user sees. */
    async hasArrived(): Promise<boolean> {
      await latest
      return state.value === 'ready'
    },
  })
}
