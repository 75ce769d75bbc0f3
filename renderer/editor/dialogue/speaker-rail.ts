import type { EntityDisplay } from '@pages/foundation/data/mentions/entity-display'
import { getConceptPreviewImageSource } from '@pages/foundation/previews/preview-images'
import { translate } from '@pages/foundation/texts/translate'
import { entityPath } from '@shared/content/entity-path'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { blockText } from '../extensions/blocks/block-text'
import { element } from '../suggestions/inline-suggestion'
import type { DialogueRange } from './dialogue-range'

const unsubscribers = new WeakMap<object, (() => void) | undefined>()

/** The control in the margin beside a passage: its speaker, or a button that asks for one. */
export function speakerRail(
  editor: Editor,
  doc: Node,
  { from, speakerConceptId }: DialogueRange,
  pickAt: (position: number) => void,
): DecorationSet {
  const place = doc.resolve(from)
  const textBefore = blockText(place.parent).slice(0, place.parentOffset)
  // in front of the opening mark, which mostly begins its paragraph: a control that parts a text makes the
  // browser forget the caret's column, and one beside the caret breaks the word of an input method
  const markLength = /\S?\s*$/.exec(textBefore)![0].length
  const draw = (_: unknown, getPos: () => number | undefined) => {
    const anchor = element('span', { class: 'dialogue-speaker-preview-anchor' })
    anchor.onmousedown = event => event.preventDefault()
    const pick = () => pickAt((getPos() ?? from - markLength) + markLength)
    if (speakerConceptId === null) anchor.append(addButton(pick))
    else unsubscribers.set(anchor, showSpeaker(editor, anchor, speakerConceptId))
    return anchor
  }
  return DecorationSet.create(doc, [
    Decoration.node(place.before(), place.after(), { class: 'dialogue-rail-block' }),
    Decoration.widget(from - markLength, draw, {
      side: -1,
      marks: [],
      ignoreSelection: true,
      stopEvent: () => true,
      // the drawn control keeps the length that it was made with
      key: `speaker:${speakerConceptId}:${markLength}`,
      destroy: anchor => unsubscribers.get(anchor)?.(),
    }),
  ])
}

function addButton(onclick: () => void) {
  const label = translate('editor.dialogueSpeaker.add')
  const attributes = {
    class: 'dialogue-speaker-rail-control',
    type: 'button',
    tabindex: '-1',
    title: label,
    'aria-label': label,
    'data-initial': '+',
  }
  return Object.assign(element('button', attributes), { onclick })
}

/** The initial is drawn by the style sheet, so that it is no part of the paragraph's text. */
function showSpeaker(editor: Editor, anchor: HTMLElement, id: number) {
  const link = element('a', {
    class: 'dialogue-speaker-rail-control',
    role: 'link',
    'data-to': entityPath('concept', id),
    'data-entity-link': 'true',
    'data-dialogue-speaker-preview': 'true',
  })
  const show = (concept: EntityDisplay) => {
    link.title = concept?.name ?? translate('common.concept')
    link.ariaLabel = translate('editor.dialogueSpeaker.preview', { name: link.title })
    link.dataset.initial = [...(concept?.name ?? '')][0] ?? '?'
    const image = concept && 'aliases' in concept && getConceptPreviewImageSource(concept)
    const style = image ? `object-position: ${image.objectPosition}` : ''
    link.replaceChildren(...(image ? [element('img', { src: image.src, alt: '', style })] : []))
  }
  show(null)
  anchor.append(link)
  return editor.storage.mentionDisplays?.subscribe?.({ type: 'concept', id }, show)
}
