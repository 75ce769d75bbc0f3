import { withColorOf } from '@shared/branch-merge/keep-tied'
import { Fragment, type Mark, type Node } from '@tiptap/pm/model'

/** What the writer chose for a whole paragraph, and no file brings. */
const LOOK = [
  'fontFamily',
  'fontSize',
  'lineHeight',
  'paragraphDensity',
  'letterSpacing',
  'firstLineIndent',
]

/** Gives a returned block the fonts, spacing and indent of the one at its place. */
export function inLookOf(place: Node | null | undefined, block: Node): Node {
  if (place?.type !== block.type) return block
  if (!block.isTextblock) {
    const placeOf = (at: number) => place.maybeChild(Math.min(at, place.childCount - 1))
    return block.copy(
      Fragment.fromArray(block.children.map((child, at) => inLookOf(placeOf(at), child))),
    )
  }
  const { attrs, type } = block
  const look = Object.fromEntries(LOOK.map(name => [name, place.attrs[name]]))
  const textAlign = attrs.textAlign ?? (isAtSide(place) ? null : place.attrs.textAlign)
  const style = sharedStyle(place)
  const words = block.children.map(word =>
    style ? word.mark(withColorOf(word, style).addToSet(word.marks)) : word,
  )
  return type.create({ ...attrs, ...look, textAlign }, words)
}

/** The font, size and colour that all words of a block have: pasted text has them on its words alone. */
function sharedStyle({ children, type }: Node): Mark | undefined {
  const words = children.filter(child => child.isText)
  const [first = {}, ...others] = words.map(
    ({ marks }) => marks.find(({ type }) => type.name === 'textStyle')?.attrs ?? {},
  )
  const shared = Object.entries(first).filter(
    ([name, value]) => value && others.every(other => other[name] === value),
  )
  return shared.length > 0
    ? type.schema.marks.textStyle!.create(Object.fromEntries(shared))
    : undefined
}

/** Headings come from a file without their side. */
export const isAtSide = ({ type, attrs }: Node) =>
  type.name !== 'heading' && ['center', 'right'].includes(attrs.textAlign)
