import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import type { TextChange } from './text-change'

type Marks = { readonly changes: readonly TextChange[]; readonly olderSide: boolean }

const changeMarksKey = new PluginKey<DecorationSet>('changeMarks')

/** Arguments for `setMeta`, on the transaction that brings the document which the changes are about. */
export const changeMarksMeta = (changes: readonly TextChange[], olderSide = false) =>
  [changeMarksKey, { changes, olderSide } satisfies Marks] as const

const changeMarksPlugin = () =>
  new Plugin<DecorationSet>({
    key: changeMarksKey,
    state: {
      init: () => DecorationSet.empty,
      apply(transaction, decorations) {
        const marks: Marks | undefined = transaction.getMeta(changeMarksKey)
        if (!marks) return decorations.map(transaction.mapping, transaction.doc)
        return buildChangeDecorations(transaction.doc, marks.changes, marks.olderSide)
      },
    },
    props: { decorations: state => changeMarksKey.getState(state) },
  })

export const ChangeMarks = Extension.create({
  name: 'changeMarks',
  addProseMirrorPlugins: () => [changeMarksPlugin()],
})

const INSERTED = { class: 'history-inserted', 'data-history-change': 'insert' }
const REMOVED = { class: 'history-removed', 'data-history-change': 'remove' }
const FORMATTED = { class: 'history-inserted', 'data-history-change': 'format' }

/** On the older of two texts, what only this one has is drawn as removed. */
export function buildChangeDecorations(
  document: Node,
  changes: readonly TextChange[],
  olderSide: boolean,
) {
  const onlyHere = olderSide ? REMOVED : INSERTED
  const decorate = (change: TextChange) => {
    if (change.kind === 'delete') return removedTextWidget(change, outsideItem(document, change.at))
    if (change.kind === 'insertBlock') return Decoration.node(change.from, change.to, onlyHere)
    return Decoration.inline(
      change.from,
      change.to,
      change.kind === 'format' ? FORMATTED : onlyHere,
    )
  }
  return DecorationSet.create(document, changes.map(decorate))
}

/** At the start of a list item, removed words would take its bullet. */
function outsideItem(document: Node, at: number): number {
  const { parent, parentOffset } = document.resolve(at)
  return /^(list|task)Item$/.test(parent.type.name) && parentOffset === 0 ? at - 1 : at
}

function removedTextWidget({ text, block }: Extract<TextChange, { kind: 'delete' }>, at: number) {
  const render = () => {
    const element = document.createElement('del')
    element.className = block ? 'history-removed history-removed-blocks' : 'history-removed'
    element.dataset.historyChange = 'delete'
    element.textContent = text
    element.oncopy = copyAsWords
    // the browser would reach into the next paragraph
    element.onclick = ({ detail }) => detail === 3 && getSelection()?.selectAllChildren(element)
    return element
  }
  return Decoration.widget(at, render, {
    side: -1,
    // or the editor, whose text lacks these words, takes back each selection in them, and copies nothing
    ignoreSelection: true,
    stopEvent: () => true,
    key: `delete:${block ? 'block' : 'inline'}:${text}`,
  })
}

/** As they stand here, they would be struck out wherever they are pasted. */
function copyAsWords(event: ClipboardEvent): void {
  event.clipboardData?.setData('text/plain', String(getSelection()))
  event.preventDefault()
}
