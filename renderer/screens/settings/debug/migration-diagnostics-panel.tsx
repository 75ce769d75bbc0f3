/*
 * Shows where the running program looks for its migrations, and lets the user run the imported
 * migration by hand. The panel reads one query for the environment values and candidate paths, and
 * can fetch them again. The run button is a separate mutation with its own pending state and
 * result, so running it does not by itself reload the values above.
 */
import { useMigrationDebugInfo, useRunImportedMigration } from '@pages/foundation/data/debug/debug'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsSection } from '@pages/workspace/settings/settings-section'
import type { ReactNode } from 'react'

export function MigrationDiagnosticsPanel() {
  const { t } = useTranslation()
  const { data: info, isPending, isFetching, refetch } = useMigrationDebugInfo()
  // Covers the first load only. During a later refresh the values stay on screen and just the
  // button changes.
  if (isPending) return <p className="text-muted-foreground">{t('debug.migrations.loading')}</p>
  // Tests for missing data rather than for an error, so values that were already loaded stay
  // visible if a refresh fails.
  if (!info) return <p className="text-destructive">{t('debug.migrations.loadFailed')}</p>
  const refresh = (
    <Button variant="outline" size="sm" disabled={isFetching} onClick={() => refetch()}>
      {t(isFetching ? 'debug.migrations.refreshing' : 'debug.migrations.refresh')}
    </Button>
  )
  // The candidates are listed under their own names from possiblePaths, untranslated and in the
  // order of the object. If possiblePaths is absent, the list is simply empty.
  return (
    <SettingsSection title={t('debug.migrations.title')} action={refresh}>
      <Group title={t('debug.migrations.environment')}>
        <dl className="grid grid-cols-[repeat(auto-fill,minmax(18rem,1fr))] items-start gap-3">
          <DiagnosticValue
            label={t('debug.migrations.mode')}
            value={t(info.isDev ? 'debug.migrations.development' : 'debug.migrations.production')}
          />
          <DiagnosticValue label={t('debug.migrations.processCwd')} value={info.processCwd} />
          <DiagnosticValue label={t('debug.migrations.appPath')} value={info.appPath} />
          <DiagnosticValue label={t('debug.migrations.dirname')} value={info.__dirname} />
        </dl>
      </Group>
      <Group title={t('debug.migrations.candidates')}>
        <dl className="grid gap-3">
          {Object.entries(info.possiblePaths ?? {}).map(([name, path]) => (
            <DiagnosticValue key={name} label={name} value={path} />
          ))}
        </dl>
        <p className="text-muted-foreground text-xs">{t('debug.migrations.footnote')}</p>
      </Group>
      <Group title={t('debug.migrations.script')}>
        <ImportedMigration />
      </Group>
    </SettingsSection>
  )
}

const Group = ({ title, children }: { readonly title: string; readonly children: ReactNode }) => (
  <div className="grid gap-2 py-4">
    <h3 className="font-semibold">{title}</h3>
    {children}
  </div>
)

/**
 * A missing value still shows its label above an empty line, so the reader can tell that it was
 * not reported.
 */
const DiagnosticValue = ({ label, value }: { readonly label: string; readonly value?: string }) => (
  <div>
    <dt className="text-muted-foreground text-xs">{label}</dt>
    <dd className="select-text wrap-anywhere font-mono text-xs leading-5">{value}</dd>
  </div>
)

function ImportedMigration() {
  const { t } = useTranslation()
  const { mutate, isPending, data: result, error } = useRunImportedMigration()
  // Compares with undefined because 0 is a result worth showing: a run that changed nothing still
  // gets its line. Without a result or a count this is false, which the filter below removes.
  const changes =
    result?.changes !== undefined && t('debug.migrations.changes', { count: result.changes })
  // An error replaces the result, and an empty error message falls back to a general text.
  // Otherwise the available parts get a line each: a message and 2 changes without a script path
  // make two lines. Before the first run the outcome is an empty string.
  const outcome = error
    ? error.message || t('debug.migrations.failed')
    : [result?.message, result?.scriptPath, changes].filter(Boolean).join('\n')
  // The status element is rendered even while it is empty, since screen readers announce changes
  // to a live region more reliably when it already exists.
  return (
    <>
      <p className="text-base text-muted-foreground">{t('debug.migrations.scriptHint')}</p>
      <Button
        variant="outline"
        size="sm"
        className="w-fit"
        disabled={isPending}
        onClick={() => mutate()}
      >
        {t(isPending ? 'debug.migrations.running' : 'debug.migrations.run')}
      </Button>
      <pre
        role="status"
        className={`wrap-anywhere select-text whitespace-pre-wrap text-xs ${error ? 'text-destructive' : 'text-muted-foreground'}`}
      >
        {outcome}
      </pre>
    </>
  )
}
