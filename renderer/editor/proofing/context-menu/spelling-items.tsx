import {
  useAddDictionaryWord,
  useSpellingSuggestions,
} from '@pages/foundation/data/spelling/spellcheck'
import {
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { type PlacedWord, replaceMisspelledWord } from '../spelling/misspelled-words'

type Props = { readonly editor: Editor; readonly target: PlacedWord }

/** Suggestions can take a second; the menu does not wait for them. */
export function SpellingItems({ editor, target }: Props) {
  const { t } = useTranslation()
  const { word, to } = target
  const { doc } = editor.state
  const { data: suggestions, isError } = useSpellingSuggestions(word)
  const { mutateAsync: add } = useAddDictionaryWord()
  const hasNone = suggestions?.length === 0
  const addWord = () => {
    // the right click has put the caret into the word, or the word was selected
    editor.commands.setTextSelection(to)
    return attempt(() => add(word))
  }
  return (
    <>
      <DropdownMenuLabel className="truncate">
        {t(`editor.spellcheck.${hasNone ? 'noSuggestionsFor' : 'suggestionsFor'}`, { word })}
      </DropdownMenuLabel>
      {!suggestions?.length && (
        <DropdownMenuLabel role="status" className="pb-1.5 font-normal">
          {hasNone && t('editor.spellcheck.nativeNoReplacements')}
          {!suggestions && t(isError ? 'editor.spellcheck.error' : 'editor.spellcheck.looking')}
        </DropdownMenuLabel>
      )}
      {suggestions?.map(suggestion => (
        <DropdownMenuItem
          key={suggestion}
          className="font-medium"
          onClick={() => replaceMisspelledWord(editor, doc, target, suggestion)}
        >
          {suggestion}
        </DropdownMenuItem>
      ))}
      <DropdownMenuSeparator />
      <DropdownMenuItem onClick={addWord}>
        {t('editor.spellcheck.addToDictionary')}
      </DropdownMenuItem>
      <DropdownMenuSeparator />
    </>
  )
}
