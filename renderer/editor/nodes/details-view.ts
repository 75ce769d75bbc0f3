/*
 * Builds the DOM of a foldable block by hand: a frame with a toggle button and the element into
 * which ProseMirror renders the content. In an editable editor a click changes the document, and
 * the new state comes back through update. In a read-only one the click changes only this view,
 * which is why the view keeps its own isOpen.
 */
import { translate } from '@pages/foundation/texts/translate'
import { safeStyleValue } from '@shared/content/schema/safe-style'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { Decoration, NodeView } from '@tiptap/pm/view'
import { toggleDetailsAt } from '../extensions/blocks/details'

type Context = {
  readonly node: Node
  readonly decorations: readonly Decoration[]
  readonly editor: Editor
  readonly getPos: () => number | undefined
}

/**
 * Typed as unknown so that includes accepts whatever the attribute holds.
 */
const fillModes: readonly unknown[] = ['tint', 'flat', 'border-only']

/** Blocks that fold away under a summary. Whether they do is part of the document. */
export function detailsView({ node, decorations, editor, getPos }: Context): NodeView {
  const frame = document.createElement('div')
  const toggle = document.createElement('button')
  const content = document.createElement('div')
  frame.dataset.type = 'details'
  toggle.type = 'button'
  toggle.ariaLabel = translate('editor.details.toggle')
  toggle.contentEditable = 'false'
  frame.append(toggle, content)

  let isOpen = false
  const setOpen = (open: boolean) => {
    isOpen = open
    frame.classList.toggle('is-open', open)
    toggle.ariaExpanded = String(open)
  }
  const show = ({ attrs }: Node, marks: readonly Decoration[]) => {
    // A decoration whose spec has holdsCaret opens the block even where its own attribute says
    // closed.
    setOpen(attrs.open === true || marks.some(({ spec }) => spec.holdsCaret))
    showAppearance(frame, attrs)
  }
  // Keeps the press from moving the focus or the caret to the button.
  toggle.addEventListener('mousedown', event => event.preventDefault())
  toggle.addEventListener('click', () => {
    const position = getPos()
    // read-only details can be opened too
    if (position === undefined || !editor.isEditable) return setOpen(!isOpen)
    toggleDetailsAt(position)(editor.state, editor.view.dispatch)
    editor.view.focus()
  })
  show(node, decorations)

  return {
    dom: frame,
    contentDOM: content,
    update(updated, marks) {
      // A refusal makes ProseMirror build a new view; otherwise this DOM is kept and redrawn.
      if (updated.type !== node.type) return false
      show(updated, marks)
      return true
    },
    // Changes that this view makes to its own frame and button must not be read back as edits.
    // Those inside the content still are.
    ignoreMutation: mutation => mutation.type !== 'selection' && !content.contains(mutation.target),
  }
}

function showAppearance(frame: HTMLElement, attributes: Node['attrs']) {
  const { detailsBorder, detailsFillMode } = attributes
  const color = safeStyleValue(attributes.detailsBackground)
  // An unknown mode falls back to 'tint'.
  const fill = fillModes.includes(detailsFillMode) ? detailsFillMode : 'tint'
  frame.dataset.detailsBorder = detailsBorder ?? 'dashed'
  frame.dataset.detailsFillMode = fill
  if (color) frame.dataset.detailsBackground = color
  else delete frame.dataset.detailsBackground
  frame.style.setProperty('--details-color', color)
}
