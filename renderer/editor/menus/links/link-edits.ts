import {
  getEntityMentionLabel,
  nameInPlaceOf,
  writtenCapital,
} from '@shared/content/entity-mentions'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { TextSelection } from '@tiptap/pm/state'
import { createMention } from '../../mentions/create-mention'
import { menuAction } from '../../toolbar/menu-action'
import { type EntityTarget, nameOfTarget } from './entity-targets'
import { entityLinkAttributes, externalLinkAttributes, type WebPage } from './link-attributes'

/**
 * Makes one link of the text lead to another document. A name keeps its words where the other one goes by them, too.
 * Returns whether it was still there.
 */
export function retargetLink(editor: Editor, element: HTMLElement, target: EntityTarget): boolean {
  const words = element.textContent
  const ownName = { id: null, name: nameOfTarget(target) }
  const names = [ownName, ...('aliases' in target ? target.aliases : [])]
  const { id: aliasId, name: label } =
    names.find(({ name }) => nameInPlaceOf(words, name) === words) ?? ownName
  const isCapitalized = writtenCapital(words, label)
  const choice = { type: target.type, id: target.id, aliasId, label, isCapitalized }
  return changeLink(editor, element, {
    mention: ({ type, marks }) => createMention(type.schema, choice, marks),
    link: entityLinkAttributes(target),
  })
}

/** Removes a link and keeps its words. Returns whether it was still there. */
export const unlink = (editor: Editor, element: HTMLElement): boolean =>
  changeLink(editor, element, {
    mention: ({ attrs, marks, type }) => {
      const words = element.textContent || getEntityMentionLabel(attrs)
      return words ? type.schema.text(words, marks) : null
    },
    link: null,
  })

/** Updates a changed link in this editor. The main process only rewrites the primary branch of a document. */
export function renewExternalLink(editor: Editor, oldHref: string, link: WebPage): void {
  const { doc, schema, tr } = editor.state
  const type = schema.marks.link!
  doc.descendants(({ marks, nodeSize }, position) => {
    const attrs = type.isInSet(marks)?.attrs
    const isMeant = attrs?.href === oldHref || attrs?.['data-external-link-id'] === String(link.id)
    if (!attrs || !isMeant || (attrs.href === link.url && attrs.title === link.title)) return
    const renewed = type.create({ ...attrs, ...externalLinkAttributes(link) })
    tr.addMark(position, position + nodeSize, renewed)
  })
  if (tr.docChanged) editor.view.dispatch(tr.setMeta('addToHistory', false))
}

type LinkChange = {
  /** What replaces a mention. */
  readonly mention: (mention: Node) => Node | null
  /** The new attributes of linked words; null for none. */
  readonly link: Readonly<Record<string, unknown>> | null
}

function changeLink(editor: Editor, element: HTMLElement, change: LinkChange): boolean {
  const { view } = editor
  if (!view.dom.contains(element)) return false
  const from = view.posAtDOM(element, 0)
  const isMention = element.getAttribute('data-entity-mention') === 'true'
  return menuAction(editor)
    .command(({ tr }) => {
      if (isMention) {
        const place = [from, from - 1].find(
          position => tr.doc.nodeAt(position)?.type.name === 'entityMention',
        )
        if (place === undefined) return false
        // a press on it has selected it: typing goes on behind what replaces it, not before
        if (tr.selection.from === place && tr.selection.to === place + 1)
          tr.setSelection(TextSelection.create(tr.doc, place + 1))
        const replacement = change.mention(tr.doc.nodeAt(place)!)
        if (replacement) tr.replaceWith(place, place + 1, replacement)
        else tr.delete(place, place + 1)
        return true
      }
      const to = view.posAtDOM(element, element.childNodes.length)
      const link = editor.schema.marks.link!
      tr.removeMark(from, to, link)
      if (change.link) tr.addMark(from, to, link.create(change.link))
      return to > from
    })
    .run()
}
