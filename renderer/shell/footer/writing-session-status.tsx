import {
  ADDED_COLOR,
  inkOf,
  netColor,
  REMOVED_COLOR,
} from '@pages/features/writing-stats/change-colors'
import { writingSessionStore } from '@pages/features/writing-stats/writing-session'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { formatTime } from '@pages/foundation/format/dates'
import { formatCount, formatSignedCount } from '@pages/foundation/format/numbers'
import { FigureList, FigureRow } from '@pages/foundation/kit/figure-list'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { Separator } from '@pages/foundation/kit/separator'
import { parseEditorSaveKey } from '@pages/foundation/saves/save-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useSyncExternalStore } from 'react'

const NO_SESSION = {
  startedAt: null,
  activeMs: 0,
  wordsAdded: 0,
  wordsRemoved: 0,
  wordDelta: 0,
  editedFiles: [],
}

/** How long and how much the writer has written in this sitting. */
export function WritingSessionStatus({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const current = useSyncExternalStore(
    writingSessionStore.subscribe,
    writingSessionStore.getSnapshot,
  )
  const session = current?.projectId === projectId ? current : NO_SESSION
  const { startedAt, wordDelta, editedFiles } = session
  const minutes = Math.floor(session.activeMs / 60_000)
  const time = t('footer.minutesShort', { count: minutes })
  const added = `+${formatCount(session.wordsAdded)}`
  const removed = `-${formatCount(session.wordsRemoved)}`
  const net = formatSignedCount(wordDelta)
  const status = t('footer.sessionStatus', { minutes, words: net, count: editedFiles.length })
  return (
    <Popover>
      <PopoverTrigger
        className="status-button"
        aria-label={`${time} ${added} ${removed} — ${status}`}
      >
        {time} <span style={inkOf(ADDED_COLOR, 'var(--shell-foreground)')}>{added}</span>{' '}
        <span style={inkOf(REMOVED_COLOR, 'var(--shell-foreground)')}>{removed}</span>
      </PopoverTrigger>
      <PopoverContent side="top" align="start" className="w-64">
        <PopoverTitle className="font-semibold">{t('footer.writingSession')}</PopoverTitle>
        <FigureList>
          <FigureRow label={t('footer.active')}>
            {t('footer.minutes', { count: minutes })}
          </FigureRow>
          <FigureRow label={t('footer.overall')}>
            <span style={inkOf(netColor(wordDelta))}>
              {t('footer.words', { count: wordDelta, countFormatted: net })}
            </span>
          </FigureRow>
          <FigureRow label={t('footer.addedRemoved')}>
            <span style={inkOf(ADDED_COLOR)}>{added}</span> /{' '}
            <span style={inkOf(REMOVED_COLOR)}>{removed}</span>
          </FigureRow>
          <FigureRow label={t('footer.started')}>
            {startedAt === null ? '—' : formatTime(startedAt)}
          </FigureRow>
        </FigureList>
        <Separator />
        <p className="text-muted-foreground">
          {t('footer.filesEdited', { count: editedFiles.length })}
        </p>
        <ul className="max-h-32 overflow-y-auto empty:hidden">
          {editedFiles.map(({ id, title }) => (
            <EditedFile key={id} saveKey={id} title={title} />
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  )
}

function EditedFile({ saveKey, title }: { readonly saveKey: string; readonly title: string }) {
  const hintOf = useNamesakeHints()
  const target = parseEditorSaveKey(saveKey)
  const name = nameWithHint(title, target && hintOf(target.type, target.id))
  return (
    <li title={name} className="truncate">
      {name}
    </li>
  )
}
