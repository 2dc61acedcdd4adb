/** The EXIF orientation of a JPEG, which tells how to turn it: 1 is upright. Files without one count as upright. */
export function exifOrientation(bytes: ArrayBuffer): number {
  const view = new DataView(bytes)
  try {
    if (view.getUint16(0) !== 0xffd8) return 1
    let at = 2
    while (view.getUint16(at) !== 0xffe1 || view.getUint32(at + 4) !== 0x45786966 /* "Exif" */) {
      if (view.getUint8(at) !== 0xff || view.getUint16(at) === 0xffda) return 1 // the picture itself starts
      at += 2 + view.getUint16(at + 2)
    }
    const tiff = at + 10
    const isLittleEndian = view.getUint16(tiff) === 0x4949
    const directory = tiff + view.getUint32(tiff + 4, isLittleEndian)
    const count = view.getUint16(directory, isLittleEndian)
    for (let entry = directory + 2; entry < directory + 2 + count * 12; entry += 12) {
      if (view.getUint16(entry, isLittleEndian) === 0x0112) return view.getUint16(entry + 8, isLittleEndian)
    }
  } catch {
    // cut off in the middle of a mark
  }
  return 1
}

/**
 * Leaves out what the camera has noted in a picture, such as the place. What follows the picture's end goes, too: some
 * phones keep a short film with sound there. Files other than JPEG, PNG and WebP stay as they are.
 */
export function withoutNotes(bytes: ArrayBuffer): ArrayBuffer[] {
  const view = new DataView(bytes)
  try {
    if (view.getUint16(0) === 0xffd8) return plainJpeg(view)
    if (view.getUint32(0) === 0x89504e47) return plainPng(view)
    if (tagAt(view, 0) === 'RIFF' && tagAt(view, 8) === 'WEBP') return plainWebp(view)
  } catch {
    // cut off in the middle of a mark
  }
  return [bytes]
}

function plainJpeg(view: DataView): ArrayBuffer[] {
  const bytes = view.buffer as ArrayBuffer
  const kept = [bytes.slice(0, 2)]
  let at = 2
  while (view.getUint16(at) !== 0xffda) {
    if (view.getUint8(at) !== 0xff) return [bytes]
    const next = at + 2 + view.getUint16(at + 2)
    const mark = view.getUint16(at)
    const isNote = mark === 0xffe1 || mark === 0xffed || mark === 0xfffe // EXIF and XMP, captions, a comment
    const isIndex = mark === 0xffe2 && tagAt(view, at + 4) === 'MPF\0' // lists further pictures behind this one
    if (!isNote && !isIndex) kept.push(bytes.slice(at, next))
    at = next
  }
  return [...kept, bytes.slice(at, jpegEnd(view, at))]
}

/** Finds the end of the picture. Its pixels may come in several scans, with tables of any content between them. */
function jpegEnd(view: DataView, firstScan: number): number {
  const bytes = new Uint8Array(view.buffer)
  for (let at = firstScan; at >= 0 && at + 3 < bytes.length;) {
    const mark = view.getUint8(at + 1)
    if (mark === 0xd9) return at + 2
    const isInScan = mark === 0 || (mark >= 0xd0 && mark <= 0xd7)
    const length = mark === 0xff ? 1 : isInScan ? 2 : 2 + view.getUint16(at + 2)
    at = bytes.indexOf(0xff, at + length)
  }
  return bytes.length
}

const pngNotes = ['eXIf', 'tEXt', 'zTXt', 'iTXt', 'tIME']

function plainPng(view: DataView): ArrayBuffer[] {
  const bytes = view.buffer as ArrayBuffer
  const kept = [bytes.slice(0, 8)]
  for (let at = 8; at < bytes.byteLength;) {
    const next = at + 12 + view.getUint32(at)
    const tag = tagAt(view, at + 4)
    if (!pngNotes.includes(tag)) kept.push(bytes.slice(at, next))
    if (tag === 'IEND') break
    at = next
  }
  return kept
}

/** Flags in the first part of a WebP; they announce that notes follow. */
const webpNoteFlags = 0b1100

function plainWebp(view: DataView): ArrayBuffer[] {
  const bytes = view.buffer as ArrayBuffer
  const parts: ArrayBuffer[] = []
  const end = Math.min(bytes.byteLength, 8 + view.getUint32(4, true))
  for (let at = 12; at < end;) {
    const next = at + 8 + 2 * Math.ceil(view.getUint32(at + 4, true) / 2)
    const part = bytes.slice(at, next)
    const tag = tagAt(view, at)
    if (tag === 'VP8X') {
      const flags = new DataView(part)
      flags.setUint8(8, flags.getUint8(8) & ~webpNoteFlags)
    }
    if (tag !== 'EXIF' && tag !== 'XMP ') parts.push(part)
    at = next
  }
  const head = bytes.slice(0, 12)
  new DataView(head).setUint32(4, 4 + parts.reduce((sum, { byteLength }) => sum + byteLength, 0), true)
  return [head, ...parts]
}

const tagAt = (view: DataView, at: number): string =>
  String.fromCharCode(...Array.from({ length: 4 }, (_, index) => view.getUint8(at + index)))
