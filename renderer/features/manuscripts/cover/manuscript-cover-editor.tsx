import { useProjects } from '@pages/foundation/data/projects/projects'
import { Checkbox } from '@pages/foundation/kit/fields/checkbox'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { useIncludesCover } from '../manuscript-state'
import { BOOK_HEIGHT, ManuscriptBookCover, ManuscriptBookSpine } from './manuscript-book'

/** The manuscript as its project's book, on a shelf of its own. */
export function ManuscriptCoverEditor({ manuscript }: { readonly manuscript: ManuscriptDetail }) {
  const { t } = useTranslation()
  const project = useProjects(manuscript.project_id).data?.projects
  const [includesCover, setIncludesCover] = useIncludesCover(manuscript.id)
  return (
    <div className="pb-2">
      <div className="flex justify-center gap-1" style={{ height: BOOK_HEIGHT }}>
        {project && (
          <>
            <ManuscriptBookSpine manuscript={manuscript} project={project} />
            <ManuscriptBookCover manuscript={manuscript} project={project} />
          </>
        )}
      </div>
      <div className="manuscript-shelf" aria-hidden="true" />
      {manuscript.cover && (
        // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox brings its own
        <label className="mx-auto -mt-2 flex h-6 w-fit items-center gap-2 text-xs text-muted-foreground">
          <Checkbox checked={includesCover} onCheckedChange={setIncludesCover} />
          {t('editor.menu.includeCoverInPdf')}
        </label>
      )}
    </div>
  )
}
