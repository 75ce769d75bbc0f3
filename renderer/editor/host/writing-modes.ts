import type { EditorPreferences } from '@shared/preferences/editor-preferences-for-scope'
import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import { paragraphIndentOf } from '../extensions/formatting/first-line-indent'
import {
  activeParagraphFocusOf,
  type ParagraphFocus,
} from '../extensions/modes/active-paragraph-focus'
import { quillwardKey } from '../extensions/modes/quillward-mode'
import type { RichTextEditorProps } from './editor-props'

/**
 * Applies changed preferences and the fallback title to the open editor. It was created with the first ones, and
 * applying those again would run every plugin over a text that is just opening.
 */
export function useWritingModes(editor: Editor, props: RichTextEditorProps): void {
  const { preferences = {}, requiredTitle } = props
  const { quillwardMode = false } = preferences
  const { enabled, mode, scope } = paragraphFocusOf(preferences)
  const { rule = 'none', defaultTextAlign = 'left' } = props.paragraphIndent ?? {}
  useEffect(() => {
    // enabling it again would move its boundary to the caret
    const isOn = quillwardKey.getState(editor.state)?.enabled
    if (isOn !== quillwardMode) editor.commands.setQuillwardMode(quillwardMode)
  }, [editor, quillwardMode])
  useEffect(() => {
    const known = activeParagraphFocusOf(editor.state)
    const isKnown = known.enabled === enabled && known.mode === mode && known.scope === scope
    if (!isKnown) editor.commands.setActiveParagraphFocus({ enabled, mode, scope })
  }, [editor, enabled, mode, scope])
  useEffect(() => {
    const known = paragraphIndentOf(editor.state)
    const isKnown = known.rule === rule && known.defaultTextAlign === defaultTextAlign
    if (!isKnown) editor.commands.setParagraphIndentSettings({ rule, defaultTextAlign })
  }, [editor, rule, defaultTextAlign])
  useEffect(() => {
    const { titleBlock } = editor.storage
    if (titleBlock && requiredTitle !== undefined) titleBlock.fallbackTitle = requiredTitle
  }, [editor, requiredTitle])
}

export function paragraphFocusOf({
  dimMode = false,
  typewriterBlur = false,
  dimScope: scope = 'block',
}: EditorPreferences = {}): ParagraphFocus {
  const mode = dimMode && typewriterBlur ? 'combined' : dimMode ? 'dim' : 'typewriterBlur'
  return { enabled: dimMode || typewriterBlur, mode, scope }
}
