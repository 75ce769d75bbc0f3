/*
 * Lists, adds and removes the writer's own fonts. The shell is bound in for the file dialog and
 * for the URLs under which the fonts are listed.
 */
import type { Shell } from '@desktop-shell'
import { addCustomFonts } from '@main/api/custom-fonts/add-custom-fonts'
import { getCustomFonts } from '@main/api/custom-fonts/get-custom-fonts'
import { listCustomFonts } from '@main/api/custom-fonts/list-custom-fonts'
import { removeCustomFont } from '@main/api/custom-fonts/remove-custom-font'
import { chooseFiles } from '@main/api/file-dialogs/choose-files'
import { checked } from '@main/ipc/handler-table'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { CUSTOM_FONT_FILE_EXTENSIONS } from '@shared/typography/custom-fonts'
import { z } from 'zod'

/**
 * The texts are fetched for each dialog and not once at load, so they can follow a change of the
 * interface language. The window in focus at that moment is the one passed along.
 */
const chooseFontFiles = (shell: Shell) =>
  chooseFiles(shell, shell.focusedWindow, 'LARKSPINE_E2E_FONT_DIALOG_PATHS', {
    title: dialogTexts().fileKinds.fonts,
    selects: 'files',
    filters: [{ name: dialogTexts().fileKinds.fonts, extensions: CUSTOM_FONT_FILE_EXTENSIONS }],
  })

export const createCustomFontsIpcHandlers = (shell: Shell) => ({
  listCustomFonts: () => listCustomFonts(shell.schemes.httpUrlOf),
  getCustomFonts,
  // Adding waits until the dialog is answered.
  addCustomFontsFromDialog: async () => addCustomFonts(await chooseFontFiles(shell)),
  removeCustomFont: checked([z.string()], removeCustomFont),
})
