/** A fallback is only used if it has text, an image or a line. */
const SOMETHING = /<w:t[ >]|<v:|<pic:|<w:sym /

/** Rewrites the outermost elements with this name, each with those nested in it. */
function rewriteElements(xml: string, name: string, rewrite: (element: string) => string): string {
  const tags = new RegExp(`<(/?)(?:${name})(?=[ >/])[^<>]*?(/?)>`, 'g')
  let result = ''
  let end = 0
  let start = 0
  let depth = 0
  for (const { 0: tag, 1: slash, 2: isEmpty, index } of xml.matchAll(tags)) {
    if (isEmpty) continue
    if (!slash && depth === 0) start = index
    depth += slash ? -1 : 1
    if (depth !== 0) continue
    const next = index + tag.length
    result += xml.slice(end, start) + rewrite(xml.slice(start, next))
    end = next
  }
  return result + xml.slice(end)
}

const contentOf = (element: string) =>
  element.slice(element.indexOf('>') + 1, element.lastIndexOf('<'))

/**
 * Mammoth reads the text of a shape only from the fallback for older versions of Word. If there is none, this makes
 * one from the shape; else it removes the shape, since a list in both would be counted twice.
 * @workaround mammoth 1.13.0
 */
export const showShapes = (xml: string) =>
  xml.includes('<w:drawing') || xml.includes('<mc:') ? showDrawings(chooseCopies(xml)) : xml

const chooseCopies = (xml: string): string =>
  rewriteElements(xml, 'mc:AlternateContent', alternatives => {
    let fallback = ''
    let choice = ''
    rewriteElements(contentOf(alternatives), 'mc:Choice|mc:Fallback', copy => {
      if (copy.startsWith('<mc:Fallback')) fallback = contentOf(copy)
      else choice = contentOf(copy)
      return ''
    })
    const isShown = SOMETHING.test(fallback)
    const other = isShown ? rewriteElements(choice, 'w:txbxContent', () => '') : ''
    const shown = chooseCopies(isShown ? fallback : choice)
    return `<mc:AlternateContent><mc:Choice>${other}</mc:Choice><mc:Fallback>${shown}</mc:Fallback></mc:AlternateContent>`
  })

const showDrawings = (xml: string): string =>
  rewriteElements(xml, 'w:drawing', drawing => {
    const boxes: string[] = []
    const bare = rewriteElements(drawing, 'w:txbxContent', box => {
      boxes.push(`<w:txbxContent>${showDrawings(contentOf(box))}</w:txbxContent>`)
      return ''
    })
    return boxes.length > 0 ? `${bare}<w:pict>${boxes.join('')}</w:pict>` : drawing
  })
