import { banner, type Person, picture, portrait, team } from '../../art/samples/index'
import { productPhoto, type ProductView, views } from '../../art/samples/product'
import { snapshot } from '../../art/samples/snapshot'

/** Addresses of pictures that the local servers draw on request, so that the sample data needs no picture files. */
const drawn = (shape: string, words: string) => `/local/files/drawn/${shape}/${encodeURIComponent(words)}.svg`

/** A drawn face. Sex and profession are guessed from the name if they are not given. */
export function avatarAddress(name: string, { sex, birthDate, isDoctor }: Known = {}): string {
  const isWoman = sex ? sex === '女' : womensSigns.test(name)
  const age = birthDate ? new Date().getFullYear() - Number(birthDate.slice(0, 4)) : 45
  return drawn(`${isWoman ? 'woman' : 'man'}-${age}${(isDoctor ?? /医|护士/.test(name)) ? '-doctor' : ''}`, name)
}
interface Known {
  sex?: string
  /** "yyyy-MM-dd" */
  birthDate?: string
  isDoctor?: boolean
}
const womensSigns = /[英兰华珍敏静梅燕雪玲琴芳琪慧娥丽娟霞婷萍红佳妈姐婆奶]/

export const teamAddress = (name: string): string => drawn('team', name)

/**
 * A picture of a product, a meal or a cover. The words of the title decide what is drawn; a number becomes the photo of a
 * meter that shows it.
 */
export const pictureAddress = (title: string, width = 750, height = 420): string => drawn(`${width}x${height}`, title)

/** A picture with its title on it, for the shop, an activity or a lesson. If it is higher than wide, it is a poster. */
export const bannerAddress = (title: string, width = 690, height = 260): string =>
  drawn(`banner-${width}x${height}`, title)

/** A photo for an article. */
export const snapshotAddress = (title: string, width: number, height: number): string =>
  drawn(`snapshot-${width}x${height}`, title)

/** A large picture of a product; `views` says what each view shows. */
export const productPicture = (words: string, view: ProductView): string => drawn(`product-${view}`, words)

/** Draws the picture of a `drawn` address; undefined for a shape that does not exist. */
export function drawPicture(shape: string, words: string): string | undefined {
  const [, sex, age, isDoctor] = /^(man|woman)-(\d{1,3})(-doctor)?$/.exec(shape) ?? []
  if (sex) return portrait(words, { sex: sex as Person['sex'], age: Number(age), isDoctor: !!isDoctor })
  if (shape === 'team') return team(words)
  const [, view = ''] = /^product-(\w+)$/.exec(shape) ?? []
  if (view in views) return productPhoto(words, view as ProductView)
  const [, kind = '', width, height] = /^(banner-|snapshot-)?(\d{1,4})x(\d{1,4})$/.exec(shape) ?? []
  if (!Number(width) || !Number(height)) return undefined
  const draw = { 'banner-': banner, 'snapshot-': snapshot }[kind] ?? picture
  return draw(words, Number(width), Number(height))
}
