import {
  useAddDictionaryWord,
  useSpellingSuggestions,
} from '@pages/foundation/data/spelling/spellcheck'
import {
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
} from '@pages/foundation/kit/dropdown-menu'
import { reportFailure } from '@pages/foundation/kit/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { changeText, useKeptTyping } from '../../menus/use-kept-typing'
import { type PlacedWord, replaceMisspelledWord } from '../spelling/misspelled-words'

type Props = { readonly editor: Editor; readonly target: PlacedWord; readonly onAdded: () => void }

/** Suggestions can take a second; the menu does not wait for them. */
export function SpellingItems({ editor, target, onAdded }: Props) {
  const { t } = useTranslation()
  const { word } = target
  const { doc } = editor.state
  const { data: suggestions, isError } = useSpellingSuggestions(word)
  const { mutate: add, isError: isRefused } = useAddDictionaryWord()
  const keepTyping = useKeptTyping({ isError: isRefused })
  const addWord = () => {
    keepTyping()
    add(word, { onSuccess: () => changeText(editor, onAdded), onError: reportFailure })
  }
  const hasNone = suggestions?.length === 0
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
      <DropdownMenuItem closeOnClick={false} onClick={addWord}>
        {t('editor.spellcheck.addToDictionary')}
      </DropdownMenuItem>
      <DropdownMenuSeparator />
    </>
  )
}
