/*
 * Lets the writer bring files into a project: a field takes them by drop or by dialog, and below
 * it stands a row for each file of that project in the queue. Both ways lead to addFiles, which
 * reads the files into the queue, and useImportQueue hands the items back for rendering. The queue
 * lives outside these components, so closing the section loses neither the list nor an import that
 * is running.
 */
import { importableFileAccept } from '@pages/editor/import/import-document'
import { prepareWordConverter } from '@pages/editor/import/word/convert-word-file'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { Button } from '@pages/foundation/kit/button'
import { chooseFiles } from '@pages/foundation/kit/pictures/choose-files'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { DocumentKind } from '@shared/content/rich-content'
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { ProjectSettingsFrame } from '../frame/project-settings-frame'
import { type ChosenFile, withoutFolder } from './chosen-files'
import { ImportChoices } from './import-choices'
import { addFiles, type ImportQueueItem, importFiles, isOpen, useImportQueue } from './import-queue'
import { ImportQueueRow } from './import-queue-row'
import { useFilesOver } from './use-files-over'

export function ImportSettingsSection() {
  const { t } = useTranslation()
  return (
    <ProjectSettingsFrame title={t('settings.sections.import')}>
      {projectId => <ProjectImport projectId={projectId} />}
    </ProjectSettingsFrame>
  )
}

function ProjectImport({ projectId }: { readonly projectId: number }) {
  const items = useImportQueue(projectId)
  // Files being read or ready. A single one has all it needs in its row, so the controls for all
  // files appear from two on. They go once the files wait for their import.
  const open = items.filter(isOpen)
  useEffect(prepareWordConverter, [])
  return (
    <div className="grid grid-cols-1 gap-4" data-focus-in-place="li > :first-child">
      <FileDropZone projectId={projectId} onFiles={files => void addFiles(projectId, files)} />
      {open.length > 1 && <AllFiles items={open} />}
      <ul className="divide-y divide-border">
        {items.map(item => (
          <ImportQueueRow key={item.id} item={item} />
        ))}
      </ul>
    </div>
  )
}

/** Sets for all files at once what their rows set for each. */
function AllFiles({ items }: { readonly items: readonly ImportQueueItem[] }) {
  const { t } = useTranslation()
  const client = useQueryClient()
  // importFiles passes over files that are not ready, so one that is still being read would be
  // left behind.
  const isReading = items.some(({ status }) => status === 'reading')
  // Files with 12 and 3 entries as segments and one with a single entry as a concept give 15 and
  // 1. A file read for the first time adds 0; one read again after a change of target still counts
  // its former entries.
  const countOf = (target: DocumentKind) =>
    items.reduce((sum, item) => sum + (item.target === target ? item.entries.length : 0), 0)
  // A count of 0 is falsy, so the filter drops a kind that no entry belongs to.
  const counts = (['segment', 'concept'] as const)
    .filter(countOf)
    .map(target => t(`importSettings.entries.${target}`, { count: countOf(target) }))
  return (
    <section
      aria-labelledby="import-all-title"
      className="-mb-4 grid gap-3 border-border border-b pb-4"
    >
      <div className="flex items-start gap-2">
        <div className="flex-1">
          <h3 id="import-all-title" className="font-semibold">
            {t('importSettings.allFiles', { count: items.length })}
          </h3>
          <p className="text-muted-foreground tabular-nums">{counts.join(' · ')}</p>
        </div>
        <Button disabled={isReading} onClick={() => importFiles(client, items)}>
          {t('importSettings.importAll')}
        </Button>
      </div>
      <ImportChoices items={items} />
    </section>
  )
}

type DropZoneProps = {
  readonly projectId: number
  readonly onFiles: (files: readonly ChosenFile[]) => void
}

function FileDropZone({ projectId, onFiles }: DropZoneProps) {
  const { t } = useTranslation()
  // Empty as long as the project has not been loaded, so that the field can be used at once.
  const project = useProjects(projectId).data?.projects.name ?? ''
  const field = useRef<HTMLElement>(null)
  // The ref has to be on the section below: a drop counts when that element is under the pointer.
  const isOver = useFilesOver(field, onFiles)
  const choose = async () => {
    prepareWordConverter()
    // Pictures can be chosen along with the texts that show them. findPictureIn matches them by
    // name, as they come without a folder.
    const files = await chooseFiles(`${importableFileAccept()}, image/*`, { multiple: true })
    // A dialog that yields no files leaves the queue as it is.
    if (files.length > 0) onFiles(files.map(withoutFolder))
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
