type Block = { readonly styleId?: string | null; readonly styleName?: string | null }

const CONTENTS_FIELD = /<w:instrText[^<>]*>\s*TOC\s/
const PARAGRAPH_START = /<w:p(?: [^<>]*[^<>/])?>/
const LINE_STYLE = '<w:pPr><w:pStyle w:val="TOC1"/></w:pPr>'

const isLine = (block?: Block) => /^toc ?\d$/i.test(block?.styleName ?? block?.styleId ?? '')

/** Leaves out a table of contents, which is no text of the book: the program makes its own. */
export const withoutContents = <Element extends Block>(blocks: readonly Element[]) =>
  blocks.filter((block, at) => {
    const isTitle = block.styleName === 'TOC Heading' && isLine(blocks[at + 1])
    return !isTitle && !isLine(block)
  })

/**
 * Gives the lines of a table of contents their style, where only the field around them tells what they
 * are. Each piece but the last ends with the content of a paragraph.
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
  const behindField = pieces[end]!.split('fldCharType="end"').at(-1)!
  // The paragraph in which the field ends may be the first of the text.
  const lineCount = end - start + (/<w:t[ >]/.test(behindField) ? 0 : 1)
  const lines = pieces
    .slice(start, start + lineCount)
    .map(piece => piece.replace(PARAGRAPH_START, `$&${LINE_STYLE}`))
  return pieces.toSpliced(start, lineCount, ...lines)
}

const countOf = (text: string, part: string) => text.split(part).length - 1
