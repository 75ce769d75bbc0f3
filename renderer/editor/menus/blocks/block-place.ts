import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, NodeSelection } from '@tiptap/pm/state'
import { type ActionSeries, menuAction } from '../../toolbar/menu-action'

/** The position of the selected block. */
export const selectedBlockPlace =
  (name: string) =>
  ({ selection }: EditorState): number | null =>
    selection instanceof NodeSelection && selection.node.type.name === name ? selection.from : null

export const decorationPlace = selectedBlockPlace('decoration')

/** The position of the innermost block of this type that contains the selection, or is selected. */
export const enclosingBlockPlace = (name: string) => (state: EditorState) => {
  const { $from } = state.selection
  for (let depth = $from.depth; depth > 0; depth -= 1) {
    if ($from.node(depth).type.name === name) return $from.before(depth)
  }
  return selectedBlockPlace(name)(state)
}

/** A picture or ornament without the empty line around it; any other block as it is. */
export const drawnPartOf = (block: Element): Element =>
  block.querySelector(':scope > * > :is(.image-frame, .decoration-frame)') ?? block

/** The rectangle of a block on the page. */
export function rectOfBlock(editor: Editor, place: number): DOMRect {
  const element = place < editor.state.doc.content.size && editor.view.nodeDOM(place)
  if (!(element instanceof Element)) return new DOMRect()
  return drawnPartOf(element).getBoundingClientRect()
}

export const attributesAt = ({ state }: Editor, place: number | null): Node['attrs'] =>
  (place === null ? null : state.doc.nodeAt(place))?.attrs ?? {}

/** Changes the attributes of one block. If it is selected, it stays so. */
export function changeBlock(
  editor: Editor,
  place: number | null,
  attributes: Readonly<Record<string, unknown>>,
  series?: ActionSeries,
): void {
  if (place === null) return
  menuAction(editor, series)
    .command(({ tr }) => {
      for (const [name, value] of Object.entries(attributes)) {
        tr.setNodeAttribute(place, name, value)
      }
      return true
    })
    .run()
}
