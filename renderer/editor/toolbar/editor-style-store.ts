import type { Editor } from '@tiptap/core'
import { useMemo, useSyncExternalStore } from 'react'
import { hasOwnStyle } from '../extensions/formatting/text-style'

/** By these the writer's choices reach the styles: on the text's own element, and on the page's root. */
const WATCHED_ATTRIBUTES = ['class', 'style', 'data-theme', 'data-font', 'data-title-font']

type ReadLabel = (style: CSSStyleDeclaration) => string | undefined

/** What text looks like by itself, in words: the name of its font, or its size. */
export function useInheritedLabel(editor: Editor, readLabel: ReadLabel): string | undefined {
  const store = useMemo(() => createEditorStyleStore(editor, readLabel), [editor, readLabel])
  return useSyncExternalStore(store.subscribe, store.getSnapshot)
}

/**
 * Reads a label from the style of the block with the caret. To ask the browser for a style makes it
 * work out the whole page, so that happens only when something has changed that styles depend on.
 */
export function createEditorStyleStore(editor: Editor, readLabel: ReadLabel) {
  let key: string | undefined
  let label: string | undefined
  return {
    getSnapshot: () => {
      if (editor.isDestroyed) return label
      const nextKey = styleKey(editor)
      if (nextKey !== key) {
        key = nextKey
        label = readLabel(getComputedStyle(plainElement(editor))) ?? label
      }
      return label
    },
    subscribe: (listener: () => void) => {
      const observer = new MutationObserver(listener)
      const watch = () => {
        observer.disconnect()
        for (const element of styledElements(editor)) {
          observer.observe(element, { attributeFilter: WATCHED_ATTRIBUTES })
        }
      }
      const watchNewElement = () => {
        watch()
        listener()
      }
      watch()
      editor.on('mount', watchNewElement)
      editor.on('transaction', listener)
      return () => {
        observer.disconnect()
        editor.off('mount', watchNewElement)
        editor.off('transaction', listener)
      }
    },
  }
}

const styledElements = (editor: Editor): readonly HTMLElement[] =>
  editor.isDestroyed ? [document.documentElement] : [document.documentElement, editor.view.dom]

function styleKey(editor: Editor): string {
  const { type, attrs } = editor.state.selection.$from.parent
  const block = [type.name, attrs.level, attrs.fontFamily, attrs.fontSize]
  const elements = styledElements(editor).flatMap(element =>
    WATCHED_ATTRIBUTES.map(name => element.getAttribute(name)),
  )
  return [...block, ...elements].join('|')
}

/** The block with the caret; what surrounds it where the block has a font or a size of its own. */
function plainElement({ view, state }: Editor): Element {
  const { $from } = state.selection
  const { node } = view.domAtPos($from.start(hasOwnStyle($from.parent) ? -1 : undefined))
  return node instanceof Element ? node : (node.parentElement ?? view.dom)
}
