import type { Editor } from '@tiptap/core'
import { useMemo, useSyncExternalStore } from 'react'
import { hasOwnStyle } from '../extensions/formatting/text-style'

/** Attributes of the text's element and of the page's root that change its styles. */
const WATCHED_ATTRIBUTES = ['class', 'style', 'data-theme', 'data-font', 'data-title-font']

type ReadLabel = (style: CSSStyleDeclaration) => string | undefined

/** What text looks like by itself, in words: the name of its font, or its size. */
export function useInheritedLabel(editor: Editor, readLabel: ReadLabel): string | undefined {
  const store = useMemo(() => createEditorStyleStore(editor, readLabel), [editor, readLabel])
  return useSyncExternalStore(store.subscribe, store.getSnapshot)
}

/**
 * Reads a label from the computed style of the block with the caret. That forces a style calculation of the whole
 * page, so it is only done after a change that styles depend on.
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

/** The block with the caret, or its parent if the block has its own font or size. */
function plainElement({ view, state }: Editor): Element {
  const { $from } = state.selection
  const { node } = view.domAtPos($from.start(hasOwnStyle($from.parent) ? -1 : undefined))
  return node instanceof Element ? node : (node.parentElement ?? view.dom)
}
