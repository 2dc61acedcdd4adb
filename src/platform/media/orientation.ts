/**
 * The EXIF orientation of a JPEG, which tells how to turn what the camera's sensor saw: 1 is upright. Anything else
 * than a JPEG with such a mark counts as upright.
 */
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

/** A JPEG without what its camera has noted in it, such as the place. Anything else stays as it is. */
export function withoutNotes(bytes: ArrayBuffer): ArrayBuffer[] {
  const view = new DataView(bytes)
  const kept = [bytes.slice(0, 2)]
  let at = 2
  try {
    if (view.getUint16(0) !== 0xffd8) return [bytes]
    while (view.getUint16(at) !== 0xffda) {
      if (view.getUint8(at) !== 0xff) return [bytes]
      const next = at + 2 + view.getUint16(at + 2)
      if (view.getUint16(at) !== 0xffe1) kept.push(bytes.slice(at, next))
      at = next
    }
  } catch {
    return [bytes]
  }
  return [...kept, bytes.slice(at)]
}
