import { pinyin } from 'pinyin-pro'

/** The heading for all names that begin with no letter. It stands after the letters. */
const other = '＃'

/** The letter under which a name is found: the initial of its surname's pinyin. */
export function chineseToPinYinFirst(name: string | null | undefined): string {
  const [initial = ''] = pinyin((name ?? '').trim().slice(0, 2), {
    pattern: 'first',
    surname: 'head',
    toneType: 'none', // else 安 begins with "ā"
    type: 'array',
  })
  return /^[a-z]$/i.test(initial) ? initial.toUpperCase() : other
}
