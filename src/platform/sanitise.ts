import type { Config } from 'dompurify'

/** Formatted text, pictures and media; nothing that runs, asks for input or loads a foreign page. */
const allowed: Config & { RETURN_DOM_FRAGMENT: true } = {
  ALLOWED_TAGS: [
    'a',
    'abbr',
    'address',
    'article',
    'aside',
    'audio',
    'b',
    'big',
    'blockquote',
    'br',
    'caption',
    'center',
    'cite',
    'code',
    'col',
    'colgroup',
    'dd',
    'del',
    'details',
    'div',
    'dl',
    'dt',
    'em',
    'figcaption',
    'figure',
    'font',
    'footer',
    'h1',
    'h2',
    'h3',
    'h4',
    'h5',
    'h6',
    'header',
    'hr',
    'i',
    'img',
    'ins',
    'li',
    'main',
    'mark',
    'nav',
    'ol',
    'p',
    'pre',
    'q',
    's',
    'section',
    'small',
    'source',
    'span',
    'strike',
    'strong',
    'sub',
    'summary',
    'sup',
    'table',
    'tbody',
    'td',
    'tfoot',
    'th',
    'thead',
    'time',
    'tr',
    'tt',
    'u',
    'ul',
    'video',
  ],
  ALLOWED_ATTR: [
    'align',
    'alt',
    'apppath',
    'bgcolor',
    'border',
    'cellpadding',
    'cellspacing',
    'color',
    'colspan',
    'controls',
    'height',
    'href',
    'poster',
    'rowspan',
    'size',
    'span',
    'src',
    'start',
    'style',
    'title',
    'type',
    'valign',
    'width',
  ],
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
  RETURN_DOM_FRAGMENT: true,
}

/** Reads HTML from outside into nodes that may stand on the page, inside an element with `contain: content`. */
export async function sanitise(html: string): Promise<Node> {
  if (!/[<&]/.test(html)) return document.createTextNode(html)
  try {
    const { default: purifier } = await import('dompurify')
    const nodes = purifier.sanitize(html, allowed) ?? new DocumentFragment()
    // Nothing may lie over the text or the screen.
    for (const element of nodes.querySelectorAll<HTMLElement>('[style]')) element.style.removeProperty('position')
    for (const media of nodes.querySelectorAll<HTMLMediaElement>('audio, video')) {
      media.controls = true // `autoplay` is not allowed, so the user has to start it
      media.setAttribute('playsinline', '') // an iPhone would play it over the whole screen
    }
    return nodes
  } catch (error) {
    console.error('Rich text is shown as plain text', error) // the purifier could not be fetched
    return document.createTextNode(new DOMParser().parseFromString(html, 'text/html').body.textContent)
  }
}
