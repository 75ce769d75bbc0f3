import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import { useProjectFiles } from '@pages/foundation/data/files/project-files'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useAtom } from 'jotai'
import { openFoldersAtom } from '../files/open-folders'

/** What can be done with the sidebar's trees as a whole. */
export function SidebarProjectActions() {
  const { t } = useTranslation()
  const { data: files } = useProjectFiles(useOpenProjectId())
  const [openFolders, setOpenFolders] = useAtom(openFoldersAtom)
  const folders = files?.folders.filter(({ folder_type }) => folder_type === 'segment') ?? []
  const isAnyOpen = folders.some(({ id }) => openFolders[id])
  const toggle = () =>
    setOpenFolders(isAnyOpen ? {} : Object.fromEntries(folders.map(({ id }) => [id, true])))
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
