/*
 * Draws the chat assistant's two pictures from one robot face, scaled to fit a square tile and a
 * small speech bubble. The bubble's disc and tail are painted first, so the face lies on top.
 */
import { box, colour, disc, path, stroke, svg, type Pictures } from '../draw.ts'

const { white } = colour
const blue = '#4D67F0'

const face = (x: number, y: number, size: number) => {
  // Measures inside the face are hundredths of its size: at 124 a unit is 1.24, so at(50) gives
  // 62, the middle.
  const unit = size / 100
  const at = (value: number) => value * unit
  return (
    stroke(`M${x + at(50)} ${y + at(8)}v${at(16)}`, white, at(6))
    + disc(x + at(50), y + at(7), at(7), white)
    + box(x + at(12), y + at(24), at(76), at(58), at(24), white)
    + disc(x + at(36), y + at(50), at(7), blue)
    + disc(x + at(64), y + at(50), at(7), blue)
    + stroke(`M${x + at(38)} ${y + at(66)}q${at(12)} ${at(9)} ${at(24)} 0`, blue, at(5))
  )
}

/** The automatic assistant of the chats. */
export const remote: Pictures = {
  'app/img/chat/assistant.png': svg(192, 192, box(0, 0, 192, 192, 0, blue) + face(34, 34, 124)),
  'app/img/chat/ask.png': svg(72, 72, disc(36, 34, 34, blue) + path('M14 52L8 70L32 64z', blue) + face(13, 9, 46)),
}
