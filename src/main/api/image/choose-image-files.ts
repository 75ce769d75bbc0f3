import type { Shell, ShellWindow } from '@desktop-shell'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { chooseFiles } from '../file-dialogs/choose-files'

const IMAGE_EXTENSIONS = ['png', 'jpg', 'jpeg', 'webp', 'gif', 'tif', 'tiff']

/** The picture files that the writer picks; none when they change their mind. */
export const chooseImageFiles = (shell: Shell, owner: ShellWindow | null) =>
  chooseFiles(shell, owner, 'LARKSPINE_E2E_IMAGE_DIALOG_PATHS', {
    title: dialogTexts().fileKinds.images,
    selects: 'files',
    filters: [{ name: dialogTexts().fileKinds.images, extensions: IMAGE_EXTENSIONS }],
  })
