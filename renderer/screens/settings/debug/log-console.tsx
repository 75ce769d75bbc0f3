/*
 * Shows the debug log with a level filter, and offers to clear or export it. The console holds the
 * chosen filter and derives both the visible rows and the counts in the filter labels from one
 * loaded list, so switching levels needs no new request. The filter is also handed to the actions,
 * where it decides what is exported. Each row prints its entry and puts any extra details behind a
 * disclosure.
 */
import {
  type DebugLogEntry,
  type LogFilter,
  useClearDebugLogs,
  useDebugLogs,
  useExportDebugLogs,
} from '@pages/foundation/data/debug/debug'
import { formatTimeWithSeconds } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import { useState } from 'react'
import { TextDisclosure } from '../frame/text-disclosure'

/**
 * The order here is the order of the buttons. Each value also ends a translation key under
 * debug.console.filters, so a new level needs a text there too.
 */
const FILTERS = ['all', 'error', 'warn', 'info', 'success', 'debug'] as const

export function LogConsole() {
  const { t } = useTranslation()
  const logs = useDebugLogs()
  const [filter, setFilter] = useState<LogFilter>('all')
  // While nothing is loaded the list counts as empty, so the labels show 0 instead of failing.
  const entriesOf = (level: LogFilter) =>
    (logs.data ?? []).filter(entry => level === 'all' || entry.level === level)
  // Turns the loaded order around, so the last entry of the list is the first row.
  const shown = entriesOf(filter).toReversed()
  // Counts come from the whole log, not from the current filter. With three errors and two
  // warnings, all shows 5, error 3, warn 2 and the rest 0, whichever level is selected.
  const options = FILTERS.map(value => ({
    value,
    label: `${t(`debug.console.filters.${value}`)} ${entriesOf(value).length}`,
  }))
  // The empty text waits for isSuccess, so it does not appear during loading or next to a failure
  // message. The list element is then hidden by its empty:hidden class.
  return (
    <SettingsSection title={t('debug.console.title')} action={<LogActions filter={filter} />}>
      <div className="grid grid-cols-1 gap-4">
        <p className="text-base text-muted-foreground">{t('debug.console.description')}</p>
        <SegmentedControl
          className="w-fit flex-wrap tabular-nums"
          aria-label={t('debug.console.level')}
          options={options}
          value={filter}
          onValueChange={setFilter}
        />
        <InlineLoadFailure queries={[logs]} text={t('debug.console.loadFailed')} />
        {logs.isSuccess && shown.length === 0 && (
          <p className="empty-state">{t('debug.console.empty')}</p>
        )}
        <ol
          // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and must do so by keyboard
          tabIndex={0}
          aria-label={t('debug.console.title')}
          className="max-h-[32rem] select-text divide-y divide-border overflow-y-auto empty:hidden"
        >
          {shown.map(entry => (
            <LogRow key={entry.id} entry={entry} />
          ))}
        </ol>
      </div>
    </SettingsSection>
  )
}

function LogActions({ filter }: { readonly filter: LogFilter }) {
  const { t } = useTranslation()
  const clearing = useClearDebugLogs()
  const exporting = useExportDebugLogs()
  // A null path means there is no file to name, so no message appears.
  const onExported = (path: string | null) =>
    path && toast.success(t('setup.recovery.diagnosticsSaved', { path }))
  // Clearing is not given the filter, while exporting is. In the export, reportFailure is the
  // second argument of then, so it handles a failed export and not an error thrown by onExported.
  return (
    <div className="flex gap-2">
      <Button
        variant="ghost"
        size="sm"
        onClick={() => clearing.mutate(undefined, { onError: reportFailure })}
      >
        {t('debug.console.clear')}
      </Button>
      <Button
        variant="secondary"
        size="sm"
        disabled={exporting.isPending}
        onClick={() => exporting.mutateAsync(filter).then(onExported, reportFailure)}
      >
        {t('debug.console.export')}
      </Button>
    </div>
  )
}

function LogRow({ entry }: { readonly entry: DebugLogEntry }) {
  const { t } = useTranslation()
  // Only undefined details leave out the disclosure; null still gets one, with the text null.
  const { level, category, message, details, timestamp } = entry
  return (
    <li className="grid grid-cols-1 gap-1 py-2">
      <p className="flex gap-3 text-muted-foreground text-xs tabular-nums">
        <time>{formatTimeWithSeconds(timestamp)}</time>
        <span className={level === 'error' ? 'text-destructive' : undefined}>{level}</span>
        <span>{category}</span>
      </p>
      <p className="wrap-anywhere">{message}</p>
      {details !== undefined && (
        <TextDisclosure summary={t('debug.console.details')} text={formatDetails(details)} />
      )}
    </li>
  )
}

/**
 * JSON.stringify throws on a bigint, so the replacer turns each into a string first: 12n is
 * printed as "12", with quotes. The 2 indents nested values by two spaces.
 */
const formatDetails = (details: unknown) =>
  JSON.stringify(details, (_, value) => (typeof value === 'bigint' ? String(value) : value), 2)
