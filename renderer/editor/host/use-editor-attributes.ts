import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { clsx } from 'clsx'
import { useEffect, useLayoutEffect, useMemo } from 'react'
import { toInlineStyleText } from './editor-appearance'
import type { RichTextEditorProps } from './editor-props'
import { ROOM_AROUND_CARET } from './scroller'

/** Syncs the editor element's attributes and `editable` with the props. */
export function useEditorAttributes(editor: Editor, props: RichTextEditorProps): void {
  const { editable = true, className, style, preferences = {} } = props
  const { typewriterBlurPx = 2 } = preferences
  const classNames = clsx(
    preferences.typewriterMode && 'editor-typewriter-mode',
    preferences.typewriterBlur && 'editor-typewriter-blur',
    preferences.dimMode && 'editor-dim-mode',
    preferences.dimMode && preferences.dimScope === 'sentence' && 'editor-dim-sentence',
    props.zenMode && 'editor-zen-mode',
    className,
  )
  const blur = { '--editor-typewriter-blur-px': `${typewriterBlurPx}px` }
  const label = props.requiredTitle ?? props.placeholder ?? ''
  const wayOut = useTranslation().t('editor.leaveTextHint')
  const styleText = toInlineStyleText({ ...style, ...blur })
  const attributes = useMemo(
    () => ({
      class: classNames,
      style: styleText,
      // the browser's speller has no dictionaries here; ours is in `proofing/`
      spellcheck: 'false',
      'aria-multiline': 'true',
      // read-only text stays focusable, so that it can be scrolled by keyboard
      ...(editable ? { 'aria-description': wayOut } : { 'aria-readonly': 'true', tabindex: '0' }),
    }),
    [classNames, styleText, editable, wayOut],
  )
  // a layout effect, or the first frame would be painted unstyled
  useLayoutEffect(() => {
    editor.setOptions({
      editorProps: {
        attributes,
        scrollThreshold: ROOM_AROUND_CARET,
        scrollMargin: ROOM_AROUND_CARET,
      },
    })
  }, [editor, attributes])
  // The label is the title, or the placeholder without one, and changes while the writer types. Setting it through
  // the editor's options would make ProseMirror restore the caret that a key has just moved.
  useLayoutEffect(() => editor.view.dom.setAttribute('aria-label', label), [editor, label])
  useEffect(() => {
    if (editor.isEditable !== editable) editor.setEditable(editable, false)
  }, [editor, editable])
}
