/*
 * Turns picture addresses back into a shape and words, as a server would for a request, and draws
 * them. Titles are then compared by their drawings, faces by the address text.
 */
import { expect, it } from 'vitest'
import { avatarAddress, drawPicture, pictureAddress } from './pictures'

function drawn(address: string): string | undefined {
  const [shape = '', words = ''] = address.split('/').slice(-2)
  return drawPicture(shape, decodeURIComponent(words).replace('.svg', ''))
}

it.each([
  ['低GI燕麦饼干', '饼干'],
  ['沃岚血糖试纸 50片', '试纸'],
  ['血糖仪套装（赠试纸）', '血糖仪'],
  ['糖尿病专用护足霜', '护足霜'],
  ['糖尿病足怎么护理', '护足霜'],
])('%s looks like %s', (name, plain) => {
  expect(drawn(pictureAddress(name))).toBe(drawn(pictureAddress(plain)))
  // Without this line, the test would also pass if each title got the same drawing.
  expect(drawn(pictureAddress(name))).not.toBe(drawn(pictureAddress('杯')))
})

it('shows the reading on the photo of a meter', () => {
  expect(drawn(pictureAddress('12.4', 600, 450))).toContain('>12.4</text>')
})

it('tells a person by what is known, else by the name', () => {
  // The age follows the current year, so the pattern takes two digits; 医 in the name adds
  // "-doctor".
  const address = decodeURIComponent(avatarAddress('林医生', { sex: '女', birthDate: '1950-01-01' }))
  expect(address).toMatch(/woman-\d\d-doctor\/林医生/)
  expect(avatarAddress('王桂兰')).toMatch(/woman-\d\d\//)
})

// "0x0" has the form of a size but no area, "99999" has five digits where four are allowed, and
// "man" lacks an age.
it.each(['0x0', '99999x1', 'man', 'avatar'])('draws nothing of shape %s', (shape) => {
  expect(drawPicture(shape, '杯')).toBeUndefined()
})
