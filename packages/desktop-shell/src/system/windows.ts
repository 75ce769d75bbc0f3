/*
 * Carries out the shell's desktop tasks on Windows by starting system programs and waiting for
 * them to end. Apart from showing an item in the file manager, those tasks go through
 * `powerShell`, which hands a fixed script to `runProgram` with its values as environment
 * variables. Answers come back as printed text, or as an exit code that becomes an error.
 */
import { homedir } from 'node:os'
import { basename, dirname, join } from 'node:path'
import type { FileFilter } from '../types'
import { linesOf, runProgram } from './run-program'
import type { System } from './system-type'

export const windows: System = {
  userDataFolder: name => join(process.env.APPDATA ?? join(homedir(), 'AppData', 'Roaming'), name),
  documentsFolder: () => join(homedir(), 'Documents'),
  // A named pipe: the name `demo` gives `\\.\pipe\demo` once the escapes are resolved.
  lockAddress: name => `\\\\.\\pipe\\${name}`,
  open: async target => {
    const { code } = await powerShell('Start-Process -FilePath $env:SHELL_TARGET', {
      SHELL_TARGET: target,
    })
    if (code !== 0) throw new Error(`The system could not open ${target}`)
  },
  // the file manager answers with 1 when all went well
  showInFolder: async path => {
    await runProgram('explorer.exe', [`/select,${path}`])
  },
  moveToTrash: async path => {
    const { code } = await powerShell(MOVE_TO_TRASH, { SHELL_TARGET: path })
    if (code !== 0) throw new Error(`The system could not move ${path} to the trash`)
  },
  replacesFileChooser: false,
  chooseFiles: async ({ title, selects, defaultPath = '', filters }) => {
    const script = selects === 'folder' ? CHOOSE_FOLDER : CHOOSE_FILES
    const { output } = await powerShell(script, {
      SHELL_TITLE: title,
      SHELL_FOLDER: defaultPath,
      SHELL_FILTER: filterText(filters),
      SHELL_MANY: selects === 'files' ? '1' : '',
    })
    // A dismissed dialog prints nothing, which gives an empty list.
    return linesOf(output)
  },
  chooseNewFile: async ({ title, defaultPath, filters }) => {
    const { output } = await powerShell(CHOOSE_NEW_FILE, {
      SHELL_TITLE: title,
      SHELL_FOLDER: dirname(defaultPath),
      SHELL_NAME: basename(defaultPath),
      SHELL_FILTER: filterText(filters),
    })
    // `runProgram` has cut the final line break, so a dismissed dialog leaves an empty string,
    // which becomes null.
    return output || null
  },
  showError: async (title, message) => {
    await powerShell(SHOW_ERROR, { SHELL_TITLE: title, SHELL_MESSAGE: message })
  },
}

/**
 * Builds the filter syntax of Windows Forms: a filter `Images` with `png` and `jpg` becomes
 * `Images|*.png;*.jpg`. Without filters the result is empty.
 */
const filterText = (filters: readonly FileFilter[] = []) =>
  filters
    .map(({ name, extensions }) => `${name}|${extensions.map(each => `*.${each}`).join(';')}`)
    .join('|')

/** What the user typed or named goes in through the environment, never into the script. */
function powerShell(script: string, env: Readonly<Record<string, string>>) {
  // `runProgram` decodes the output as UTF-8, so without this a path with letters such as "ö"
  // could come back garbled.
  const utf8 = '[Console]::OutputEncoding = [Text.Encoding]::UTF8'
  // The dialogs of Windows Forms need a single-threaded apartment, hence `-STA`.
  const args = ['-NoProfile', '-STA', '-Command', `${utf8}; ${script}`]
  return runProgram('powershell.exe', args, env)
}

/**
 * `Stop` turns any error into the end of the script with a non-zero exit code, which `moveToTrash`
 * checks. Folders and files need different calls.
 */
const MOVE_TO_TRASH = `$ErrorActionPreference = 'Stop'
Add-Type -AssemblyName Microsoft.VisualBasic
$files = [Microsoft.VisualBasic.FileIO.FileSystem]
if (Test-Path -LiteralPath $env:SHELL_TARGET -PathType Container) {
  $files::DeleteDirectory($env:SHELL_TARGET, 'OnlyErrorDialogs', 'SendToRecycleBin')
} else {
  $files::DeleteFile($env:SHELL_TARGET, 'OnlyErrorDialogs', 'SendToRecycleBin')
}`

const FORMS = 'Add-Type -AssemblyName System.Windows.Forms'

const CHOOSE_FOLDER = `${FORMS}
$dialog = New-Object System.Windows.Forms.FolderBrowserDialog
$dialog.Description = $env:SHELL_TITLE
$dialog.SelectedPath = $env:SHELL_FOLDER
if ($dialog.ShowDialog() -eq 'OK') { $dialog.SelectedPath }`

/**
 * `SHELL_MANY` is `1` or empty, and PowerShell casts an empty string to false. Each chosen path is
 * printed on a line of its own, as `linesOf` expects.
 */
const CHOOSE_FILES = `${FORMS}
$dialog = New-Object System.Windows.Forms.OpenFileDialog
$dialog.Title = $env:SHELL_TITLE
$dialog.InitialDirectory = $env:SHELL_FOLDER
$dialog.Filter = $env:SHELL_FILTER
$dialog.Multiselect = [bool]$env:SHELL_MANY
if ($dialog.ShowDialog() -eq 'OK') { $dialog.FileNames }`

const CHOOSE_NEW_FILE = `${FORMS}
$dialog = New-Object System.Windows.Forms.SaveFileDialog
$dialog.Title = $env:SHELL_TITLE
$dialog.InitialDirectory = $env:SHELL_FOLDER
$dialog.FileName = $env:SHELL_NAME
$dialog.Filter = $env:SHELL_FILTER
if ($dialog.ShowDialog() -eq 'OK') { $dialog.FileName }`

const SHOW_ERROR = `${FORMS}
[void][System.Windows.Forms.MessageBox]::Show($env:SHELL_MESSAGE, $env:SHELL_TITLE, 'OK', 'Error')`
