import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { clsx } from 'clsx'
import { useEffect, useLayoutEffect, useMemo } from 'react'
import { toInlineStyleText } from './editor-appearance'
import type { RichTextEditorProps } from './editor-props'

/** Nobody likes to write on the first or last line of a window. */
const ROOM_AROUND_CARET = { top: 24, right: 0, bottom: 72, left: 0 }

/** Keeps the text's element and whether it can be edited in step with the host's props. */
export function useEditorAttributes(editor: Editor, props: RichTextEditorProps): void {
  const { editable = true, className, style, typewriterBlurPx = 2 } = props
  const classNames = clsx(
    props.typewriterMode && 'editor-typewriter-mode',
    props.typewriterBlur && 'editor-typewriter-blur',
    props.dimMode && 'editor-dim-mode',
    props.dimMode && props.dimScope === 'sentence' && 'editor-dim-sentence',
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
      spellcheck: String(editable),
      'aria-multiline': 'true',
      // the text is known by its title, and before it has one by what may be written
      'aria-label': label,
      // a text that is only read is reached by the keys too, which scroll it
      ...(editable ? { 'aria-description': wayOut } : { 'aria-readonly': 'true', tabindex: '0' }),
    }),
    [classNames, styleText, editable, label, wayOut],
  )
  // before the page is painted, or the text would show in another look first
  useLayoutEffect(() => {
    editor.setOptions({
      editorProps: {
        attributes,
        scrollThreshold: ROOM_AROUND_CARET,
        scrollMargin: ROOM_AROUND_CARET,
      },
    })
  }, [editor, attributes])
  useEffect(() => {
    if (editor.isEditable !== editable) editor.setEditable(editable, false)
  }, [editor, editable])
}
