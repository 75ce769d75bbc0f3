/*
 * Keeps a set of inline decorations that colour the code blocks of a document, as the state of a
 * ProseMirror plugin. A block whose language is not registered yet gets no decorations, but its
 * language is requested. When that has loaded, an empty transaction marked with the plugin key
 * makes the state build the whole set again. Ordinary edits shift the existing set and renew only
 * the changed ranges.
 */
import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Decoration, DecorationSet, type EditorView } from '@tiptap/pm/view'
import {
  changedRanges,
  type DocumentRange,
  wholeBlocks,
} from '../../extensions/blocks/changed-ranges'
import {
  type CodeSpan,
  ensureCodeLanguage,
  highlightCode,
  isCodeLanguageReady,
} from './code-highlighter'
import { codeLanguageLoaders, normalizeCodeLanguage } from './code-languages'

const highlightKey = new PluginKey<DecorationSet>('lazyCodeHighlight')

/** Colours code blocks, once their language is there. */
export const LazyCodeHighlight = Extension.create({
  name: 'lazyCodeHighlight',
  addProseMirrorPlugins: () => [createLazyCodeHighlightPlugin()],
})

export function createLazyCodeHighlightPlugin() {
  // Without this, each edit made during a load would add another refresh at its end.
  const requested = new Set<string>()
  // Nodes are immutable and an edit makes a new one, so spans kept by node cannot go stale. The
  // weak keys let replaced nodes be collected.
  const spansOfBlock = new WeakMap<Node, readonly CodeSpan[]>()
  let view: EditorView | null = null

  const refresh = () => {
    // A load can end after the editor has closed, hence the check.
    if (view && !view.isDestroyed) view.dispatch(view.state.tr.setMeta(highlightKey, true))
  }
  const request = (language: string) => {
    if (requested.has(language) || !codeLanguageLoaders[language]) return
    requested.add(language)
    ensureCodeLanguage(language).then(refresh, error =>
      console.error('Could not load code highlighting', error),
    )
  }
  const spansOf = (block: Node) => {
    const language = normalizeCodeLanguage(block.attrs.language)
    // Returns before the cache is written, so the empty result is not kept for when the language
    // is ready.
    if (!isCodeLanguageReady(language)) {
      request(language)
      return []
    }
    const spans = spansOfBlock.get(block) ?? highlightCode(language, block.textContent)
    spansOfBlock.set(block, spans)
    return spans
  }
  const decorate = (doc: Node, { from, to }: DocumentRange) => {
    const decorations: Decoration[] = []
    doc.nodesBetween(from, to, (node, position) => {
      if (node.type.name !== 'codeBlock') return !node.isTextblock
      // The position lies before the block's opening token. With a block at 10, a span from 0 to 5
      // covers 11 to 16.
      const start = position + 1
      for (const { from, to, classes } of spansOf(node)) {
        decorations.push(Decoration.inline(start + from, start + to, { class: classes }))
      }
      return false
    })
    return decorations
  }
  const decorateAll = (doc: Node) =>
    DecorationSet.create(doc, decorate(doc, { from: 0, to: doc.content.size }))
  const update = (decorations: DecorationSet, transaction: Transaction) => {
    const { doc, mapping } = transaction
    let updated = decorations.map(mapping, doc)
    for (const changed of changedRanges(transaction)) {
      // A touched code block is decorated anew in full, so the range must cover it whole. Old
      // decorations outside the range would otherwise stay beside the new ones.
      const range = wholeBlocks(doc, changed)
      const old = updated.find(range.from, range.to)
      const renewed = decorate(doc, range)
      if (old.length > 0) updated = updated.remove(old)
      if (renewed.length > 0) updated = updated.add(doc, renewed)
    }
    return updated
  }

  return new Plugin<DecorationSet>({
    key: highlightKey,
    state: {
      init: (_config, { doc }) => decorateAll(doc),
      apply(transaction, decorations) {
        if (transaction.getMeta(highlightKey)) return decorateAll(transaction.doc)
        return transaction.docChanged ? update(decorations, transaction) : decorations
      },
    },
    props: { decorations: state => highlightKey.getState(state) },
    view(opened) {
      view = opened
      return {
        destroy: () => {
          view = null
        },
      }
    },
  })
}
