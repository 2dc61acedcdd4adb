type TextPlace = 'above' | 'below'

/**
 * In heights of the text: where it begins and ends, seen from its point, and how far away the next point's sign has to
 * be.
 */
const [near, far, withSign] = [0.85, 1.6, 1.9] as const

/**
 * Where the texts of points stand that lie above each other. Each is next to its own point, and none covers another
 * text or sign. A text without room is left out: a tap shows the value too. Heights are measured in heights of the
 * text.
 */
export function textPlaces(heights: readonly number[]): (TextPlace | undefined)[] {
  const places: (TextPlace | undefined)[] = heights.map(() => undefined)
  const taken: { from: number; to: number }[] = []
  const fromTop = [...heights.entries()].sort(([, one], [, other]) => other - one)
  for (const [index, height] of fromTop) {
    const room = {
      above: { from: height + near, to: height + far },
      below: { from: height - far, to: height - near },
    }
    const isFree = (place: TextPlace): boolean => {
      const { from, to } = room[place]
      const gaps = heights.map((other) => (place === 'above' ? other - height : height - other))
      return (
        (place === 'above' || from > 0)
        && !gaps.some((gap) => gap > 0 && gap < withSign)
        && !taken.some((text) => text.from < to && from < text.to)
      )
    }
    const place = (['above', 'below'] as const).find(isFree)
    if (!place) continue
    places[index] = place
    taken.push(room[place])
  }
  return places
}
