type Block = { readonly styleId?: string | null; readonly styleName?: string | null }

const CONTENTS_FIELD = /<w:instrText[^<>]*>\s*TOC\s/
const PARAGRAPH_START = /<w:p(?: [^<>]*[^<>/])?>/
const HAS_WORDS = /<w:t[ >]/
const LINE_STYLE = '<w:pPr><w:pStyle w:val="TOC1"/></w:pPr>'

const isLine = (block?: Block) => /^toc ?\d$/i.test(block?.styleName ?? block?.styleId ?? '')

/** Removes the table of contents: the program makes its own. */
export const withoutContents = <Element extends Block>(blocks: readonly Element[]) =>
  blocks.filter((block, at) => {
    const isTitle = block.styleName === 'TOC Heading' && isLine(blocks[at + 1])
    return !isTitle && !isLine(block)
  })

/**
 * Sets the style of the lines in a table of contents if only the field around them shows what they are. Each piece
 * but the last ends with the content of a paragraph.
 */
export function styleContents(pieces: readonly string[]): readonly string[] {
  const start = pieces.findIndex(piece => CONTENTS_FIELD.test(piece))
  if (start < 0) return pieces
  let openFields = 0
  const end = pieces.findIndex((piece, at) => {
    if (at < start) return false
    openFields += countOf(piece, 'fldCharType="begin"') - countOf(piece, 'fldCharType="end"')
    return openFields <= 0
  })
  if (end < 0) return pieces
  const beforeField = pieces[start]!.split(CONTENTS_FIELD)[0]!
  const afterField = pieces[end]!.split('fldCharType="end"').at(-1)!
  // The paragraphs in which the field begins and ends may also hold words of the text.
  const from = start + (HAS_WORDS.test(beforeField) ? 1 : 0)
  const to = end + (HAS_WORDS.test(afterField) ? 0 : 1)
  return pieces.map((piece, at) =>
    at >= from && at < to ? piece.replace(PARAGRAPH_START, `$&${LINE_STYLE}`) : piece,
  )
}

const countOf = (text: string, part: string) => text.split(part).length - 1
