import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/inline-edit-input'
import { type Project, useSaveProject } from './use-save-project'

export function ProjectName({
  project: { id, name },
  isNew,
}: {
  readonly project: Project
  readonly isNew: boolean
}) {
  const { t } = useTranslation()
  const save = useSaveProject(id)
  const rename = (text: string) => {
    const next = text.trim()
    return !next || next === name ? next !== '' : save({ name: next })
  }
  return (
    <h1 data-tutorial="project-name">
      <InlineEditInput
        value={name}
        title={name}
        onSave={rename}
        // a new book is still without a name of its own: the writer can type it at once
        autoFocus={isNew}
        onFocus={event => event.target.select()}
        aria-label={t('dashboard.editProjectName')}
        className="mx-auto block max-w-full truncate rounded-md px-3 text-center field-sizing-content font-serif text-2xl font-medium tracking-tight outline-none hover:bg-(--wash) focus:bg-(--wash)"
      />
    </h1>
  )
}
