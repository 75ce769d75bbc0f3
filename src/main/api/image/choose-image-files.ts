import { systemDialogTexts } from '@content/english/system-dialogs'
import type { Shell, ShellWindow } from '@desktop-shell'
import { chooseFiles } from '../file-dialogs/choose-files'

const IMAGE_EXTENSIONS = ['png', 'jpg', 'jpeg', 'webp', 'gif']

/** The picture files that the writer picks; none when they change their mind. */
export const chooseImageFiles = (shell: Shell, owner: ShellWindow | null) =>
  chooseFiles(shell, owner, 'LARKSPINE_E2E_IMAGE_DIALOG_PATHS', {
    title: systemDialogTexts.fileKinds.images,
    selects: 'files',
    filters: [{ name: systemDialogTexts.fileKinds.images, extensions: IMAGE_EXTENSIONS }],
  })
