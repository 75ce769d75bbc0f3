import type { Editor, Range } from '@tiptap/core'
import type { SuggestionKeyDownProps, SuggestionProps } from '@tiptap/suggestion'
import { useEffect, useEffectEvent } from 'react'

/** What was typed from a trigger character on, and where it stands. */
export type TypedCommand = {
  readonly query: string
  readonly range: Range
  readonly getRect: () => DOMRect
}

/** Connects a suggestion plugin with its menu: the menu reads the typed text, and can handle keys. */
export type TypedSession = {
  readonly get: () => TypedCommand | null
  readonly set: (typed: TypedCommand | null) => void
  readonly subscribe: (listener: () => void) => () => void
  /** Returns whether the menu has consumed a key. The open menu sets this. */
  onKeyDown: (event: KeyboardEvent) => boolean
}

export function createTypedSession(): TypedSession {
  const listeners = new Set<() => void>()
  let typed: TypedCommand | null = null
  return {
    get: () => typed,
    set: next => {
      typed = next
      for (const listener of [...listeners]) listener()
    },
    subscribe: listener => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    onKeyDown: () => false,
  }
}

/** The `render` callbacks of Tiptap's suggestion plugin. */
export function showIn(session: TypedSession) {
  const show = ({ query, range, clientRect }: SuggestionProps) =>
    session.set({ query, range, getRect: () => clientRect?.() ?? new DOMRect() })
  return {
    onStart: show,
    onUpdate: show,
    onExit: () => session.set(null),
    onKeyDown: ({ event }: SuggestionKeyDownProps) => session.onKeyDown(event),
  }
}

/** Keys typed into the text reach the menu first. */
export function useMenuKeys(session: TypedSession, onKeyDown: TypedSession['onKeyDown']): void {
  const handle = useEffectEvent(onKeyDown)
  useEffect(() => {
    session.onKeyDown = event => handle(event)
    return () => {
      session.onKeyDown = () => false
    }
  }, [session])
}

/** Tab takes a row as Enter does, since it also takes the names that are offered without a menu. */
export const takesRow = ({ key, shiftKey }: KeyboardEvent) =>
  key === 'Enter' || (key === 'Tab' && !shiftKey)

/** Scrolls the active row into view, and sets it as the text's `aria-activedescendant`. */
export function useActiveDescendant(editor: Editor, listId: string, rowId: string | undefined) {
  useEffect(() => {
    const text = editor.view.dom
    if (!rowId) return
    document.getElementById(rowId)?.scrollIntoView({ block: 'nearest' })
    text.setAttribute('aria-controls', listId)
    text.setAttribute('aria-activedescendant', rowId)
    return () => {
      text.removeAttribute('aria-controls')
      text.removeAttribute('aria-activedescendant')
    }
  }, [editor, listId, rowId])
}
