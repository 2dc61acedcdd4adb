/*
 * Gets a code for a Vue component from the native shell's scanner if there is a shell, otherwise
 * from the live camera, and on request from an album picture. The scan, typing and picture paths
 * share one abort controller and the refs shown to the user. Each of them goes through stop(),
 * which ends the running scan and resets the torch and the message, so a message has to be set
 * after that call.
 */
import { onBeforeUnmount, onMounted, ref, shallowRef, type Ref } from 'vue'
import { Cancelled } from '../cancelled'
import { readFile } from '../files'
import { chooseImages } from '../pictures'
import { nativeShell } from '../shell'
import { type CodeKind, type CodeReader, createCodeReader } from './codeReader'
import { DeviceFailure } from './deviceFailure'
import { scanLive, type Torch } from './liveScan'
import { scanInShell } from './shellScan'

/**
 * For both kinds, qr first, this gives 将二维码或条形码放入框内.
 */
const instructions = (kinds: readonly CodeKind[]): string =>
  `将${kinds.map((kind) => (kind === 'qr' ? '二维码' : '条形码')).join('或')}放入框内`

interface CodeScanner {
  kinds: readonly CodeKind[]
  video: Readonly<Ref<HTMLVideoElement | null>>
  onCode(code: string): void
}

/** Scans as long as its component lives. Where the camera gives nothing, the user types the code. */
export function useCodeScanner({ kinds, video, onCode }: CodeScanner) {
  const status = ref<'starting' | 'scanning' | 'typing'>('starting')
  const hint = ref(instructions(kinds))
  /** What went wrong, for the user. */
  const problem = ref('')
  const torch = shallowRef<Torch>()
  const torchIsOn = ref(false)
  let running = new AbortController()

  async function scan(): Promise<void> {
    stop()
    // Taken once per run: stop() puts a new controller into `running`, so a late result still
    // meets its own aborted signal.
    const { signal } = running
    status.value = 'starting'
    try {
      const code = nativeShell() ? await scanInShell(kinds, hint.value, signal) : await scanCamera(signal)
      if (!signal.aborted) onCode(code)
    } catch (error) {
      // Whoever aborted this run has already set the state, which a late error must not overwrite.
      if (signal.aborted) return
      type()
      if (!(error instanceof Cancelled)) problem.value = textOf(error)
    }
  }

  async function scanCamera(signal: AbortSignal): Promise<string> {
    const reader = await openReader(kinds)
    // The reader may support fewer kinds than were asked for, so the hint names what it can really
    // read.
    hint.value = instructions(reader.kinds)
    if (!video.value) throw new Cancelled()
    return scanLive({
      video: video.value,
      reader,
      signal,
      onLive(light) {
        status.value = 'scanning'
        torch.value = light
      },
    })
  }

  function stop(): void {
    running.abort()
    running = new AbortController()
    torch.value = undefined
    torchIsOn.value = false
    problem.value = ''
  }

  function type(): void {
    stop()
    status.value = 'typing'
  }

  async function switchTorch(): Promise<void> {
    await torch.value?.switch(!torchIsOn.value)
    torchIsOn.value = !torchIsOn.value
  }

  async function readPicture(): Promise<void> {
    // Chosen before the picker opens: a user who was typing returns to typing, anyone else to a
    // fresh scan.
    const goOn = status.value === 'typing' ? type : scan
    stop()
    let fault = ''
    try {
      const [path = ''] = await chooseImages({ count: 1, sources: ['album'] })
      const reader = await openReader(kinds)
      const code = await reader.readPicture(await readFile(path))
      if (code) return onCode(code)
      fault = '图片中没有找到可识别的码，请换一张'
    } catch (error) {
      if (!(error instanceof Cancelled)) fault = textOf(error)
    }
    // Both choices run stop() before their first await and so clear `problem`; the fault is
    // therefore written afterwards.
    void goOn()
    problem.value = fault
  }

  onMounted(scan)
  onBeforeUnmount(() => running.abort())

  return { status, hint, problem, torch, torchIsOn, scan, type, switchTorch, readPicture }
}

async function openReader(kinds: readonly CodeKind[]): Promise<CodeReader> {
  const reader = await createCodeReader(kinds)
  if (!reader.kinds.length) throw new DeviceFailure('missing', '当前浏览器无法识别条形码，请手动输入')
  return reader
}

const textOf = (error: unknown): string => (error instanceof DeviceFailure ? error.message : '扫码功能暂时无法使用')
