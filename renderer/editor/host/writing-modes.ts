import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import type { ParagraphFocus } from '../extensions/modes/active-paragraph-focus'
import { quillwardKey } from '../extensions/modes/quillward-mode'
import type { RichTextEditorProps, WritingModes } from './editor-props'

/** Keeps an open editor in step with how the writer wants to write, and with its document's name. */
export function useWritingModes(editor: Editor, props: RichTextEditorProps): void {
  const { quillwardMode = false, requiredTitle } = props
  const { enabled, mode, scope } = paragraphFocusOf(props)
  const { rule = 'none', defaultTextAlign = 'left' } = props.paragraphIndent ?? {}
  useEffect(() => {
    // to switch it on again would begin a new way from where the caret stands
    const isOn = quillwardKey.getState(editor.state)?.enabled
    if (isOn !== quillwardMode) editor.commands.setQuillwardMode(quillwardMode)
  }, [editor, quillwardMode])
  useEffect(() => {
    editor.commands.setActiveParagraphFocus({ enabled, mode, scope })
  }, [editor, enabled, mode, scope])
  useEffect(() => {
    editor.commands.setParagraphIndentSettings({ rule, defaultTextAlign })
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
}: WritingModes): ParagraphFocus {
  const mode = dimMode && typewriterBlur ? 'combined' : dimMode ? 'dim' : 'typewriterBlur'
  return { enabled: dimMode || typewriterBlur, mode, scope }
}
