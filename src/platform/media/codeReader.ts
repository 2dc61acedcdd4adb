import { drawPicture, drawnSize } from './canvas'

export type CodeKind = 'qr' | 'bar'

export interface CodeReader {
  /** The wanted kinds of codes that this browser can read. */
  readonly kinds: readonly CodeKind[]
  /** The code in the camera's present picture. */
  readFrame(video: HTMLVideoElement): Promise<string | undefined>
  /** The code somewhere in a photo or a screenshot. */
  readPicture(picture: Blob): Promise<string | undefined>
}

interface BarcodeDetector {
  detect(source: CanvasImageSource): Promise<{ rawValue: string }[]>
}
interface BarcodeDetectorClass {
  new (options: { formats: string[] }): BarcodeDetector
  getSupportedFormats(): Promise<string[]>
}

const formats: Record<CodeKind, readonly string[]> = {
  qr: ['qr_code'],
  bar: ['code_128', 'code_39', 'code_93', 'codabar', 'ean_13', 'ean_8', 'itf', 'upc_a', 'upc_e'],
}

/** Reads with the browser's own detector; a browser without one reads QR codes alone. */
export async function createCodeReader(wanted: readonly CodeKind[]): Promise<CodeReader> {
  const Detector = (globalThis as { BarcodeDetector?: BarcodeDetectorClass }).BarcodeDetector
  const supported = (await Detector?.getSupportedFormats().catch(() => [])) ?? []
  const usable = wanted.flatMap((kind) => formats[kind]).filter((format) => supported.includes(format))
  return Detector && usable.length ? nativeReader(new Detector({ formats: usable }), wanted, usable) : qrReader(wanted)
}

function nativeReader(detector: BarcodeDetector, wanted: readonly CodeKind[], usable: readonly string[]): CodeReader {
  const detect = async (source: CanvasImageSource) => (await detector.detect(source))[0]?.rawValue
  return {
    kinds: wanted.filter((kind) => formats[kind].some((format) => usable.includes(format))),
    readFrame: detect,
    readPicture: async (picture) => detect(await drawPicture(picture)),
  }
}

/** Side of the square that is read of each frame: enough for a code in the frame, and quick on an old phone. */
const frameSide = 480
/** A photo is read in two sizes: small codes are found in the large one, large blurred codes in the small one. */
const pictureWidths = [800, 1600]

async function qrReader(wanted: readonly CodeKind[]): Promise<CodeReader> {
  const { default: jsQR } = await import('jsqr')
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })

  const readCanvas = (source: HTMLCanvasElement, inversionAttempts: 'dontInvert' | 'attemptBoth') => {
    const pixels = source.getContext('2d')?.getImageData(0, 0, source.width, source.height)
    return (pixels && jsQR(pixels.data, pixels.width, pixels.height, { inversionAttempts })?.data) || undefined
  }
  return {
    kinds: wanted.filter((kind) => kind === 'qr'),
    async readFrame(video) {
      const { videoWidth, videoHeight } = video
      const side = Math.min(videoWidth, videoHeight)
      if (!side) return undefined
      Object.assign(canvas, drawnSize(side, side, frameSide))
      context?.drawImage(
        video,
        (videoWidth - side) / 2,
        (videoHeight - side) / 2,
        side,
        side,
        0,
        0,
        canvas.width,
        canvas.height,
      )
      return readCanvas(canvas, 'dontInvert')
    },
    async readPicture(picture) {
      for (const width of pictureWidths) {
        const code = readCanvas(await drawPicture(picture, width), 'attemptBoth')
        if (code) return code
      }
      return undefined
    },
  }
}
