import { useSpellcheckEnabled } from '@pages/foundation/data/spelling/spellcheck'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import { warnOnce } from '../warn-once'
import { underlineMisspellings } from './spelling-underlines'

/** Underlines the editor's misspelled words while spelling is switched on. Returns whether it is. */
export function useSpelling(editor: Editor, editable: boolean): boolean {
  const isOn = useSpellcheckEnabled().data === true && editable
  const failure = useTranslation().t('editor.spellcheck.error')
  useEffect(() => {
    if (isOn) return underlineMisspellings(editor, () => warnOnce(failure))
  }, [editor, isOn, failure])
  return isOn
}
