/*
 * Lets the writer add, search, remove and clear the words of the custom dictionary. The section
 * loads the list and chooses between a loading text, an empty state and the table, while the entry
 * form stays available in each case. The form and the table change the list through their own
 * mutations and keep no copy of it, so what is shown depends on the loaded list being brought up
 * to date after a change.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import {
  useAddDictionaryWord,
  useClearDictionary,
  useCustomDictionary,
  useRemoveDictionaryWord,
} from '@pages/foundation/data/spelling/spellcheck'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useUnsavedWords } from '@pages/workspace/typing/use-unsaved-words'
import { messageOf } from '@shared/utils/message-of'
import { type FormEvent, useState } from 'react'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { DataTable } from '../table/data-table'

export function CustomDictionarySection() {
  const { t } = useTranslation()
  const dictionary = useCustomDictionary()
  // Undefined until the list has loaded, and so different from an empty list. Neither the empty
  // state nor the table appears for undefined, which keeps a load failure from looking like an
  // empty dictionary.
  const { data: words } = dictionary
  return (
    <SettingsPageFrame title={t('common.shared.dictionary')}>
      <section
        className="grid gap-4"
        aria-label={t('dictionary.yourDictionary')}
        data-focus-in-place="tbody tr"
      >
        <WordEntry />
        <InlineLoadFailure queries={[dictionary]} text={t('dictionary.loadFailed')} />
        {dictionary.isPending && <p className="empty-state">{t('dictionary.loading')}</p>}
        {words?.length === 0 && (
          <div className="empty-state">
            <p>{t('dictionary.empty')}</p>
            <p className="text-xs">{t('dictionary.emptyHint')}</p>
          </div>
        )}
        {words && words.length > 0 && <WordTable words={words} />}
      </section>
    </SettingsPageFrame>
  )
}

function WordEntry() {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const { mutateAsync: add, variables, isPending } = useAddDictionaryWord()
  // The trimmed word is what gets saved, reported and checked for being blank; the field itself
  // keeps the spaces as typed.
  const word = text.trim()
  // A word that is on its way to being saved no longer counts as unsaved. While "foo" is being
  // added the hook gets an empty string, but if the writer has typed "bar" by then, it gets "bar".
  // Should the save fail, isPending drops and a word still in the field counts again.
  useUnsavedWords(isPending && variables === word ? '' : word)
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    // the writer may be typing the next word by then
    const empty = () => setText(now => (now === text ? '' : now))
    // the page may be closed by then, so the message includes the word
    const report = (error: unknown) => toast.error(messageOf(error), { description: word })
    // Uses the promise of mutateAsync because it settles even after the form is gone, whereas
    // callbacks passed to mutate are skipped once the component has unmounted. A blank field sends
    // nothing.
    if (word) add(word).then(empty, report)
  }
  return (
    <form className="flex gap-2 border-border border-b pb-4" onSubmit={submit}>
      <Input
        value={text}
        placeholder={t('dictionary.enterWord')}
        aria-label={t('dictionary.enterWord')}
        onChange={event => setText(event.target.value)}
      />
      <Button type="submit" disabled={!word}>
        <Glyph name="plus" />
        {t('common.add')}
      </Button>
    </form>
  )
}

/**
 * Each word is its own row key, so the list must not hold duplicates. The searchable column is
 * found by its id, so searchableColumnId and the id of the first column have to change together.
 */
function WordTable({ words }: { readonly words: readonly string[] }) {
  const { t } = useTranslation()
  const { mutate: remove } = useRemoveDictionaryWord()
  const { mutate: clear } = useClearDictionary()
  const askToClear = async () => {
    // The count is that of the whole dictionary, not of the rows that match a search, since
    // clearing is not limited to those rows.
    const isConfirmed = await askToConfirm({
      title: t('dictionary.clearDialogTitle'),
      description: t('dictionary.clearDialogDescription', {
        count: words.length,
        wordLabel: t('common.words', { count: words.length }),
      }),
      confirmText: t('dictionary.clearDictionary'),
    })
    // mutate takes its variables first, so undefined fills that place to let the options come
    // second.
    if (isConfirmed) clear(undefined, { onError: reportFailure })
  }
  return (
    <DataTable
      data={words}
      rowKey={word => word}
      searchableColumnId="word"
      searchPlaceholder={t('dictionary.searchWords')}
      emptyMessage={t('dictionary.noMatch')}
      initialPageSize={20}
      toolbarActions={
        <Button variant="ghost" onClick={askToClear}>
          {t('dictionary.clearDictionary')}
        </Button>
      }
      columns={[
        {
          id: 'word',
          header: t('dictionary.word'),
          sortable: true,
          sortLabel: t('dictionary.word'),
          // Sorting uses the plain word, the same text that the cell shows.
          getSortValue: word => word,
          cell: word => word,
        },
        {
          id: 'actions',
          header: '',
          align: 'right',
          widthClassName: 'w-12',
          // Removes at once, without a question, unlike clearing. The label includes the word
          // because the button shows only an icon, and screen readers would otherwise hear the
          // same name on every row.
          cell: word => (
            <Button
              variant="ghost"
              size="iconXs"
              aria-label={t('dictionary.removeWord', { word })}
              onClick={() => remove(word, { onError: reportFailure })}
            >
              <LineIcon icon={Delete02Icon} />
            </Button>
          ),
        },
      ]}
    />
  )
}
