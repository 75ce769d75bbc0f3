/*
 * Shows why the chosen project did not load and offers two ways on: the retry given by the caller,
 * or a button that selects no project and so leads back to all of them.
 */
import { Button } from '@pages/foundation/kit/button'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useSelectProject } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'

/**
 * The result of retry is ignored here, so it may return a promise or nothing.
 */
type UnreadProjectProps = { readonly error: Error; readonly retry: () => unknown }

/** The chosen book could not be read. It stays chosen until the writer leaves it. */
export function UnreadProject({ error, retry }: UnreadProjectProps) {
  const { t } = useTranslation()
  const selectProject = useSelectProject()
  return (
    <LoadFailure error={error} onRetry={retry} text={t('navigation.projectFailed')}>
      <Button variant="ghost" size="sm" onClick={() => attempt(() => selectProject(null))}>
        {t('common.allProjects')}
      </Button>
    </LoadFailure>
  )
}
