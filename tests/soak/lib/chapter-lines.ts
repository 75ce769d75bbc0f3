/*
 * Turns the blocks of a chapter into plain lines, so that two chapters can be compared with !==
 * and a difference can be read by a person. linesAt and linesOfBlock call each other down the
 * tree, and the place string grows on the way with list markers, quotation signs and table
 * positions. What LOST names for the format is written the same way whether or not it survived, so
 * it never counts as a change. At the end withoutSpace removes blank lines that carry no meaning.
 */
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import type { RichContentNode } from '@shared/content/rich-content'

export type FileFormat = 'Word' | 'Markdown'

/** What a format has no place for. All else comes back as it was. */
const LOST = {
  Word: ['folds', 'boxes', 'code', 'bold titles', 'quotations around lists'],
  Markdown: ['sides', 'drop caps', 'letters of lists', 'several blanks', 'rows', 'bold titles'],
} as const satisfies Record<FileFormat, readonly string[]>

/**
 * Taken from LOST itself, so isLost accepts no word that neither format lists.
 */
type Lost = (typeof LOST)[FileFormat][number]

/** What a reader of such a file sees of a chapter, a line for each paragraph: its place, its look and its words. */
export function linesOf(blocks: readonly RichContentNode[], format: FileFormat): string[] {
  const lost: readonly Lost[] = LOST[format]
  const isLost = (what: Lost) => lost.includes(what)

  const linesAt = (place: string, blocks: readonly RichContentNode[] = []): string[] =>
    blocks.flatMap(block => linesOfBlock(place, block))

  function linesOfBlock(place: string, block: RichContentNode): string[] {
    const { type, attrs = {}, content = [] } = block
    switch (type) {
      case 'bulletList':
      case 'orderedList':
        // Only the first block of an item carries the marker. The others get two blanks, which
        // tells a second paragraph in an item from a new item.
        return content.flatMap(({ content: [first, ...others] = [] }, at) => [
          ...linesAt(`${place}${type === 'bulletList' ? '-' : numberOf(attrs, at)} `, [first!]),
          ...linesAt(`${place}  `, others),
        ])
      case 'taskList':
        return content.flatMap(({ attrs: item, content: [first, ...others] = [] }) => {
          const box = item?.checked ? '☑ ' : '☐ '
          if (!isLost('boxes'))
            return [...linesAt(place + box, [first!]), ...linesAt(`${place}  `, others)]
          // Without real boxes the item becomes an ordinary paragraph whose words begin with the
          // sign. The sign goes in as a text node, so it passes through wordsOf like text that was
          // read from a file.
          const words = [{ type: 'text', text: box }, ...(first?.content ?? [])]
          return linesAt(place, [{ ...first!, content: words }, ...others])
        })
      case 'blockquote':
        return content.flatMap(inside => {
          // Lists lose the quotation sign here, but paragraphs in the same quotation keep theirs,
          // which is why this is asked for each child.
          const isFree = inside.type.endsWith('List') && isLost('quotations around lists')
          return linesAt(isFree ? place : `${place}> `, [inside])
        })
      case 'table':
        return content.flatMap(({ content: cells = [] }, row) =>
          cells.flatMap((cell, column) => {
            // When the format has no place for rows of its own, the first row counts as the head
            // whatever its cells are. The word " head " in the place is also what the default case
            // looks for, so both must change together.
            const isHead = isLost('rows') ? row === 0 : cell.type === 'tableHeader'
            return linesAt(`${place}${row}.${column}${isHead ? ' head' : ''} `, cell.content)
          }),
        )
      case 'details': {
        const [summary, inside] = content
        const title = isLost('folds') ? 'p' : 'fold'
        return [
          `${place}${title}: ${wordsOf(summary!)}`,
          ...linesAt(isLost('folds') ? place : `${place}| `, inside?.content),
        ]
      }
      case 'codeBlock': {
        const code = content[0]?.text ?? ''
        // Where code is lost, each of its lines counts as a paragraph: "a\nb" gives two lines here
        // and one line otherwise.
        return isLost('code')
          ? code.split('\n').map(line => `${place}p: ${JSON.stringify(line)}`)
          : [`${place}code: ${JSON.stringify(code)}`]
      }
      case 'image':
        return [`${place}picture ${attrs.alignment}: ${collapseWhitespace(String(attrs.alt))}`]
      case 'horizontalRule':
        return [`${place}rule`]
      default: {
        // An empty paragraph is never called centred, since nobody could see it; it can then still
        // equal BLANK.
        const side = attrs.textAlign === 'center' && !isLost('sides') && content.length > 0
        const cap = attrs.dropCapLines && !isLost('drop caps')
        const look = (side ? ' centred' : '') + (cap ? ' cap' : '')
        const name = type === 'heading' ? `h${attrs.level}` : 'p'
        return [`${place}${name}${look}: ${wordsOf(block, / head /.test(place))}`]
      }
    }
  }

  function numberOf({ start = 1, type }: Readonly<Record<string, unknown>>, at: number): string {
    // With start 2 and type 'a', the item at index 1 is "3a.", or "3." where letters are lost. A
    // type of null adds nothing.
    return `${Number(start) + at}${(!isLost('letters of lists') && type) || ''}.`
  }

  function wordsOf({ type, content = [] }: RichContentNode, isHead = false): string {
    const isTitle = (isHead || type === 'heading') && isLost('bold titles')
    const words = markedWords(content, isTitle ? ['bold'] : [])
    // Only ordinary blanks are joined; tabs and no-break spaces stay as they are. JSON.stringify
    // shows a line break as \n, so a paragraph remains one line.
    return JSON.stringify(isLost('several blanks') ? words.replace(/ +/g, ' ') : words)
  }

  return withoutSpace(linesAt('', blocks))
}

/** Each piece with the names of its marks, of which nobody sees those on spaces. */
function markedWords(content: readonly RichContentNode[], unseen: readonly string[]): string {
  const signs = content.flatMap(({ type, text = '', marks = [] }) => {
    // Sorted, because the order of marks on a text means nothing. A link is shown by its address,
    // so a changed address is a change too.
    const look = marks
      .filter(mark => !unseen.includes(mark.type))
      .map(({ type, attrs }) => (type === 'link' ? `${attrs?.href}` : type))
      .sort()
      .join()
    return Array.from(type === 'hardBreak' ? '\n' : text, sign => ({ sign, look }))
  })
  let before = ''
  return signs
    .map(({ sign, look }) => {
      // A space neither prints its look nor changes the one before. Bold "a", a plain blank and
      // bold "b" give "{bold}a b", and a plain "c" after that gives "{}c".
      if (!sign.trim() || look === before) return sign
      before = look
      return `{${look}}${sign}`
    })
    .join('')
    .trim()
}

const BLANK = 'p: ""'

/** A blank line parts scenes. Several are one, and those beside a heading or a drawn line are only space. */
function withoutSpace(lines: readonly string[]): string[] {
  // A missing line is an edge as well, so blanks at the start and the end of a chapter go.
  const isEdge = (line?: string) => !line || /^(h\d|rule)/.test(line)
  return lines.filter((line, at) => {
    if (line !== BLANK) return true
    const next = lines.slice(at).find(each => each !== BLANK)
    // Of several blanks only the first has no blank before it, so one is kept. Between p: "a" and
    // p: "b" two blanks become one; before an h3 both go.
    return lines[at - 1] !== BLANK && !isEdge(lines[at - 1]) && !isEdge(next)
  })
}
