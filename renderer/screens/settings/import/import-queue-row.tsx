/*
 * Renders one file of the import queue as a list item: its name, the state it is in, and the
 * controls which that state allows. What it shows comes from the item, and clicks go to the
 * functions of the queue. These put a changed item in place of the old one, which renders the row
 * again. The row holds no progress of its own, so an import that was started here goes on without
 * it.
 */
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useQueryClient } from '@tanstack/react-query'
import { memo } from 'react'
import { ProgressBar } from '../status/progress-bar'
import { ImportChoices } from './import-choices'
import {
  type ImportQueueItem,
  importFiles,
  importRemarks,
  isOpen,
  removeFile,
} from './import-queue'

/** There may be thousands, and only those that change are rendered. */
export const ImportQueueRow = memo(({ item }: { readonly item: ImportQueueItem }) => {
  // The memo compares items by reference. The queue copies the item it changes and hands on the
  // others as they are, so an item must not be mutated in place: its row would not notice.
  const { t } = useTranslation()
  const client = useQueryClient()
  const { file, status, draft, entries, createdCount, error } = item
  return (
    <li
      // rows out of view are neither laid out nor painted. The margin shows focus rings
      className="grid grid-cols-1 gap-3 py-4 [contain-intrinsic-height:auto_7rem] [content-visibility:auto] [overflow-clip-margin:4px]"
      data-status={status}
    >
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h3 className="truncate font-semibold" title={file.name}>
            {file.name}
          </h3>
          <p
            role="status"
            // the progress bar tells how far it is; its steps are too many to be read out
            aria-live={status === 'importing' ? 'off' : 'polite'}
            className={`tabular-nums ${error ? 'text-destructive' : 'text-muted-foreground'}`}
          >
            {error?.summary ?? statusText(item, t)}
          </p>
          {error && <p className="wrap-anywhere text-muted-foreground text-xs">{error.cause}</p>}
        </div>
        {status === 'ready' && (
          <Button size="sm" onClick={() => importFiles(client, [item])}>
            {t('importSettings.import')}
          </Button>
        )}
        <Button
          variant="ghost"
          size="iconSm"
          tooltip={t('importSettings.remove')}
          focusableWhenDisabled
          disabled={status === 'importing'}
          onClick={() => removeFile(item)}
        >
          <Glyph name="cross" />
        </Button>
      </div>
      {draft && isOpen(item) && (
        <>
          <ImportChoices items={[item]} />
          <p className="truncate text-muted-foreground text-xs">
            {entries.map(({ name }) => name).join(' · ')}
          </p>
        </>
      )}
      {status === 'importing' && (
        <ProgressBar aria-label={file.name} value={createdCount} max={entries.length} />
      )}
    </li>
  )
})

/**
 * Stands in where the item has no error. Three states return early; the facts below are for files
 * whose entries are known, ready or imported.
 */
function statusText(item: ImportQueueItem, t: Translate) {
  const { status, draft, target, entries, createdCount } = item
  const count = entries.length
  if (status === 'reading') return t('importSettings.reading')
  if (status === 'waiting') return t('importSettings.waiting')
  // The count may lag behind: the queue passes it on at most every 100 ms, so a short import can
  // go from 0 straight to done.
  if (status === 'importing')
    return t('importSettings.importing', { count: createdCount, total: count })
  const words = entries.reduce((sum, { wordCount }) => sum + wordCount, 0)
  const title = draft?.title
  // Tells that the title of the file is in none of its entries. A draft titled Book and cut into
  // One and Two has lost it; with a third entry named Book, or with a single entry, nothing is
  // said.
  const isCutOff = title && count > 1 && entries.every(({ name }) => name !== title)
  const facts = [
    status === 'imported' && t('importSettings.done'),
    t(`importSettings.entries.${target}`, { count }),
    t('importSettings.words', { count: words }),
    isCutOff && t('importSettings.withoutTitle', { title }),
    ...importRemarks(item, t),
  ]
  // Facts that do not apply are false, undefined or empty, and would else leave stray dots between
  // the others.
  return facts.filter(Boolean).join(' · ')
}
