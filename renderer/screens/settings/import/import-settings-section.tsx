import { importableFileAccept } from '@pages/editor/import/import-document'
import { prepareWordConverter } from '@pages/editor/import/word/convert-word-file'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { Button } from '@pages/foundation/kit/button'
import { chooseFiles } from '@pages/foundation/kit/pictures/choose-files'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef } from 'react'
import { ProjectSettingsFrame } from '../frame/project-settings-frame'
import { ImportQueueRow } from './import-queue-row'
import { useFilesOver } from './use-files-over'
import { useImportQueue } from './use-import-queue'

export function ImportSettingsSection() {
  const { t } = useTranslation()
  return (
    <ProjectSettingsFrame title={t('settings.sections.import')}>
      {projectId => <ProjectImport projectId={projectId} />}
    </ProjectSettingsFrame>
  )
}

function ProjectImport({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const { items, actions } = useImportQueue(projectId)
  const isReading = items.some(({ status }) => status === 'reading')
  const open = items.filter(({ status }) => status === 'reading' || status === 'ready')
  useEffect(prepareWordConverter, [])
  return (
    <div className="grid grid-cols-1 gap-4" data-focus-in-place="li > :first-child">
      <FileDropZone projectId={projectId} onFiles={actions.add} />
      {open.length > 1 && (
        <Button
          className="justify-self-end"
          disabled={isReading}
          onClick={() => actions.run(...open)}
        >
          {t('importSettings.importAll')}
        </Button>
      )}
      <ul className="divide-y divide-border">
        {items.map(item => (
          <ImportQueueRow key={item.id} item={item} actions={actions} />
        ))}
      </ul>
    </div>
  )
}

type DropZoneProps = {
  readonly projectId: number
  readonly onFiles: (files: readonly File[]) => void
}

function FileDropZone({ projectId, onFiles }: DropZoneProps) {
  const { t } = useTranslation()
  const project = useProjects(projectId).data?.projects.name ?? ''
  const field = useRef<HTMLElement>(null)
  const isOver = useFilesOver(field, onFiles)
  const choose = async () => {
    prepareWordConverter()
    const files = await chooseFiles(importableFileAccept(), { multiple: true })
    if (files.length > 0) onFiles(files)
  }
  return (
    <section
      ref={field}
      aria-labelledby="import-drop-title"
      className={`grid justify-items-center gap-2 rounded-lg border border-dashed px-8 py-10 text-center transition-colors ${isOver ? 'border-ring bg-(--wash)' : 'border-input'}`}
    >
      <h2 id="import-drop-title" className="font-medium font-serif text-lg">
        {t('importSettings.dropTitle')}
      </h2>
      <p className="max-w-[52ch] text-pretty text-base text-muted-foreground">
        {t('importSettings.description', { project })}
      </p>
      <Button variant="secondary" className="mt-2" onClick={choose}>
        {t('importSettings.chooseFiles')}
      </Button>
    </section>
  )
}
