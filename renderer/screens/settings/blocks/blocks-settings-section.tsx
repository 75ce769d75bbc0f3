/*
 * Shows a project's saved blocks as filtered cards and carries out what is chosen on them. The
 * frame supplies the project id, and SavedBlocks loads the list and holds the filter and the block
 * being edited or renamed. Cards only report their block through callbacks; the changes go through
 * the update and delete mutations here.
 */
import {
  type ProjectBlock,
  useDeleteProjectBlock,
  useProjectBlocks,
  useUpdateProjectBlock,
} from '@pages/foundation/data/blocks/project-blocks'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { isTypedIn } from '@shared/search/find-names'
import { useState } from 'react'
import { ProjectSettingsFrame } from '../frame/project-settings-frame'
import { TableToolbar } from '../table/table-toolbar'
import { BlockEditDialog } from './block-edit-dialog'
import { RenamePrompt } from './rename-prompt'
import { SavedBlockCard } from './saved-block-card'

export function BlocksSettingsSection() {
  const { t } = useTranslation()
  return (
    <ProjectSettingsFrame title={t('common.blocks')}>
      {projectId => <SavedBlocks projectId={projectId} />}
    </ProjectSettingsFrame>
  )
}

function SavedBlocks({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const { data: blocks, error, refetch } = useProjectBlocks(projectId)
  // Favourite, rename and delete wrap their mutation in attempt here. The edit dialog gets the
  // bare promise, because it calls attempt itself and has to see the failure to keep the edit.
  const { mutateAsync: update } = useUpdateProjectBlock(projectId)
  const { mutateAsync: deleteBlock } = useDeleteProjectBlock(projectId)
  const [filter, setFilter] = useState('')
  // The block as it was when its card was clicked; null keeps the dialog unmounted. A list loaded
  // later doesn't alter it.
  const [edited, setEdited] = useState<ProjectBlock | null>(null)
  const [renamed, setRenamed] = useState<ProjectBlock | null>(null)
  // Nothing is rendered until there are blocks or an error. Once blocks are there, an error no
  // longer replaces them.
  if (!blocks) return error && <LoadFailure error={error} onRetry={refetch} />
  // A project without blocks gets no toolbar. When only the filter leaves nothing, the toolbar
  // stays, so that the filter can be changed.
  if (blocks.length === 0) return <p className="empty-state">{t('blocks.empty')}</p>

  // A block matches by its name, its preview text or the name of one of its labels.
  const shown = blocks.filter(({ name, preview_text, labels }) =>
    isTypedIn([name, preview_text, ...labels.map(label => label.name)], filter),
  )
  // Sends the opposite of the value that the card was rendered with.
  const toggleFavourite = ({ id, favorite }: ProjectBlock) =>
    attempt(() => update({ id, changes: { favorite: !favorite } }))
  const remove = async ({ id, name }: ProjectBlock) => {
    const isConfirmed = await askToConfirm({
      title: t('blocks.deleteTitle'),
      description: t('blocks.deleteDescription', { name }),
      confirmText: t('common.delete'),
    })
    if (isConfirmed) await attempt(() => deleteBlock(id))
  }
  return (
    <div className="grid gap-4">
      <TableToolbar
        filter={filter}
        placeholder={t('editor.slash.searchBlocks')}
        onFilterChange={setFilter}
      />
      {shown.length === 0 && (
        <p className="empty-state">{t('settings.search.noResults', { query: filter })}</p>
      )}
      <div className="columns-[14rem] gap-4">
        {shown.map(block => (
          <SavedBlockCard
            key={block.id}
            block={block}
            onEdit={setEdited}
            onRename={setRenamed}
            onDelete={remove}
            onFavourite={toggleFavourite}
          />
        ))}
      </div>
      {edited && (
        <BlockEditDialog
          block={edited}
          onSave={changes => update({ id: edited.id, changes })}
          onClose={() => setEdited(null)}
        />
      )}
      {renamed && (
        <RenamePrompt
          currentName={renamed.name}
          onRename={name => attempt(() => update({ id: renamed.id, changes: { name } }))}
          onClose={() => setRenamed(null)}
        />
      )}
    </div>
  )
}
