import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import { useConceptTypes } from '@pages/foundation/data/concepts/concept-types'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useAtom } from 'jotai'
import { openFoldersAtom, openTypesAtom } from '../tree/open-folders'

/** What can be done with the sidebar's trees as a whole. */
export function SidebarProjectActions() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const { data: files } = useProjectFiles(projectId)
  const { data: types = [] } = useConceptTypes(projectId)
  const [openFolders, setOpenFolders] = useAtom(openFoldersAtom)
  const [openTypes, setOpenTypes] = useAtom(openTypesAtom)
  const folders = files?.folders.filter(({ folder_type }) => folder_type === 'segment') ?? []
  const isAnyOpen =
    folders.some(({ id }) => openFolders[id]) || types.some(({ id }) => openTypes[id])
  const toggled = (items: readonly { readonly id: number }[]) =>
    Object.fromEntries(items.map(({ id }) => [id, !isAnyOpen]))
  // the folders of all other books are remembered in the same place
  const toggle = () => {
    setOpenFolders({ ...openFolders, ...toggled(folders) })
    setOpenTypes({ ...openTypes, ...toggled(types) })
  }
  return (
    <Button
      variant="ghost"
      size="iconXs"
      tooltip={t(isAnyOpen ? 'common.collapseAllFolders' : 'common.expandAllFolders')}
      tooltipPosition="bottom"
      onClick={toggle}
    >
      <LineIcon icon={isAnyOpen ? FolderOpenIcon : Folder01Icon} />
    </Button>
  )
}
