/*
 * Carries out the system's tasks on macOS by running `open` and `osascript`. Dialogs are built as
 * lines of AppleScript, and `answerOf` returns what the script prints. File actions throw when
 * their program fails, while a failed dialog counts as an empty answer.
 */
import { homedir, tmpdir } from 'node:os'
import { basename, dirname, join } from 'node:path'
import type { OpenDialogOptions, SaveDialogOptions } from '../types'
import { linesOf, runProgram } from './run-program'
import type { System } from './system-type'

export const macos: System = {
  userDataFolder: name => join(homedir(), 'Library', 'Application Support', name),
  documentsFolder: () => join(homedir(), 'Documents'),
  lockAddress: name => join(tmpdir(), name),
  open: async target => {
    const { code } = await runProgram('open', [target])
    if (code !== 0) throw new Error(`The system could not open ${target}`)
  },
  showInFolder: async path => {
    const { code } = await runProgram('open', ['-R', path])
    if (code !== 0) throw new Error(`The system could not show ${path}`)
  },
  moveToTrash: async path => {
    const script = `tell application "Finder" to delete POSIX file ${quoted(path)}`
    const { code } = await runProgram('osascript', ['-e', script])
    if (code !== 0) throw new Error(`The system could not move ${path} to the trash`)
  },
  replacesFileChooser: false,
  chooseFiles: async options => linesOf(await answerOf(openScript(options))),
  // An empty answer becomes `null`, which stands for no choice.
  chooseNewFile: async options => (await answerOf(saveScript(options))) || null,
  showError: async (title, message) => {
    await answerOf([`display alert ${quoted(title)} message ${quoted(message)} as critical`])
  },
}

/** The script reports a cancelled dialog as an error; here it means that nothing was chosen. */
async function answerOf(script: readonly string[]): Promise<string> {
  const { code, output } = await runProgram(
    'osascript',
    script.flatMap(line => ['-e', line]),
  )
  return code === 0 ? output : ''
}

/**
 * Makes an AppleScript string: quotes and backslashes get a backslash, so `a"b` becomes `"a\"b"`
 * and cannot end the string early.
 */
const quoted = (text: string) => `"${text.replace(/["\\]/g, '\\$&')}"`

function openScript({ title, selects, defaultPath, filters = [] }: OpenDialogOptions) {
  // Extensions `png` and `jpg` give `"png", "jpg"`. Without filters this is empty, and the `of
  // type` clause is left out.
  const types = filters.flatMap(({ extensions }) => extensions.map(quoted)).join(', ')
  const start = defaultPath ? ` default location POSIX file ${quoted(defaultPath)}` : ''
  const command =
    selects === 'folder'
      ? `choose folder with prompt ${quoted(title)}${start}`
      : `choose file with prompt ${quoted(title)}${types && ` of type {${types}}`}${start}`
  // A single choice is turned into a list too, so one loop serves all cases and puts each path on
  // its own line for `linesOf`.
  return [
    `set chosen to ${command}${selects === 'files' ? ' with multiple selections allowed' : ''}`,
    'set answer to ""',
    'repeat with each in (chosen as list)',
    'set answer to answer & POSIX path of each & linefeed',
    'end repeat',
    'answer',
  ]
}

/**
 * The suggested path is split, as the dialog takes name and folder separately: `/a/b.txt` gives
 * `b.txt` and `/a`.
 */
const saveScript = ({ title, defaultPath }: SaveDialogOptions) => [
  `POSIX path of (choose file name with prompt ${quoted(title)} default name ${quoted(
    basename(defaultPath),
  )} default location POSIX file ${quoted(dirname(defaultPath))})`,
]
