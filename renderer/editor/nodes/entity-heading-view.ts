import { type Editor, getRenderedAttributes } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { NodeView } from '@tiptap/pm/view'
import type { PlaceStore } from '../host/place-store'

type Context = { readonly node: Node; readonly editor: Editor }

/** The title of a document, and below it the place for what its screen offers there. */
export const entityHeadingView =
  (actions: PlaceStore | undefined) =>
  ({ node, editor }: Context): NodeView => {
    const frame = document.createElement('div')
    const title = document.createElement('h1')
    const place = document.createElement('div')
    const { textAlign, paragraphDensity } = node.attrs
    frame.dataset.entityHeadingView = ''
    if (typeof textAlign === 'string') frame.dataset.entityHeadingAlignment = textAlign
    for (const [name, value] of Object.entries(attributesOf(node, editor))) {
      if (value !== null && value !== undefined) title.setAttribute(name, String(value))
    }
    title.dataset.entityHeading = 'true'
    if (typeof paragraphDensity === 'number') {
      // the space is measured in titles, and stands below what follows the title
      frame.style.marginBottom = `calc(var(--editor-entity-title-size, 2rem) * ${paragraphDensity})`
      title.style.marginBottom = ''
    }
    place.contentEditable = 'false'
    place.className = 'entity-heading-actions'
    place.dataset.bar = ''
    frame.append(title, place)
    actions?.set(place)

    return {
      dom: frame,
      contentDOM: title,
      // other attributes are drawn by a new view
      update: updated => updated.sameMarkup(node),
      stopEvent: ({ target }) => target instanceof window.Node && place.contains(target),
      ignoreMutation: ({ type, target }) => type !== 'selection' && place.contains(target),
      destroy: () => {
        if (actions?.get() === place) actions.set(null)
      },
    }
  }

const attributesOf = (node: Node, { extensionManager }: Editor) =>
  getRenderedAttributes(node, extensionManager.attributes)
