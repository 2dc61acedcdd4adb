/** A photo behind a square box, which it always covers. All lengths are in sides of the box. */
export interface PhotoView {
  /** 1: the photo's shorter side is as long as the box. */
  zoom: number
  /** From the middle of the box to that of the photo. */
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

interface Point {
  x: number
  y: number
}

const maxZoom = 2.5

export const firstView: PhotoView = { zoom: 1, x: 0, y: 0 }

export function sizeInView({ width, height }: Size, { zoom }: PhotoView): Size {
  const shorter = Math.min(width, height)
  return { width: (zoom * width) / shorter, height: (zoom * height) / shorter }
}

export function moved(photo: Size, view: PhotoView, by: Point): PhotoView {
  return covering(photo, { ...view, x: view.x + by.x, y: view.y + by.y })
}

/** Zooms around `at`, a point measured from the middle of the box. The photo still covers the box. */
export function zoomed(photo: Size, view: PhotoView, factor: number, at: Point): PhotoView {
  const zoom = Math.min(maxZoom, Math.max(1, view.zoom * factor))
  const grown = zoom / view.zoom
  return covering(photo, { zoom, x: at.x + (view.x - at.x) * grown, y: at.y + (view.y - at.y) * grown })
}

/** The square of the photo that lies in the box, in the photo's own pixels. */
export function cutOf({ width, height }: Size, { zoom, x, y }: PhotoView): { x: number; y: number; side: number } {
  const side = Math.min(width, height) / zoom
  return { x: width / 2 - (x + 0.5) * side, y: height / 2 - (y + 0.5) * side, side }
}

function covering(photo: Size, view: PhotoView): PhotoView {
  const { width, height } = sizeInView(photo, view)
  const within = (offset: number, length: number) => {
    const most = (length - 1) / 2
    return Math.min(most, Math.max(-most, offset))
  }
  return { ...view, x: within(view.x, width), y: within(view.y, height) }
}
