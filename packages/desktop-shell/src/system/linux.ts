import { mkdirSync, openSync } from 'node:fs'
import { homedir } from 'node:os'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { FileFilter, OpenDialogOptions, SaveDialogOptions } from '../types'
import { linuxDocumentsFolder } from './linux-documents'
import { moveToHomeTrash } from './linux-trash'
import { linesOf, type Outcome, runProgram } from './run-program'
import type { System } from './system-type'
import { utf8Locale } from './utf8-locale'

export const linux: System = {
  userDataFolder: name => join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), name),
  documentsFolder: linuxDocumentsFolder,
  lockAddress: (_name, userDataFolder) => socketIn(userDataFolder),
  open: async target => {
    const { code } = await runProgram('xdg-open', [target])
    if (code !== 0) throw new Error(`The system could not open ${target}`)
  },
  showInFolder: async path => {
    const { code } = await runProgram('dbus-send', showItemsArguments(path))
    if (code !== 0) await linux.open(dirname(path))
  },
  moveToTrash: async path => {
    const { code } = await runProgram('gio', ['trash', '--', path])
    // desktops other than GNOME may lack the program; the trash itself is the same everywhere
    if (code === 'missing') await moveToHomeTrash(path)
    else if (code !== 0) throw new Error(`The system could not move ${path} to the trash`)
  },
  // without a desktop portal, the browser's takes a double click on a file, and Enter, for Cancel
  replacesFileChooser: true,
  chooseFiles: async options =>
    linesOf(await choice(zenityOpenArguments(options), kdialogOpenArguments(options))),
  chooseNewFile: async options =>
    (await choice(zenitySaveArguments(options), kdialogSaveArguments(options))) || null,
  // where neither program is installed, the terminal alone tells it
  showError: async (title, message) => {
    await showDialog(
      ['--error', '--no-markup', `--title=${title}`, `--text=${message}`],
      ['--title', title, '--error', message],
    )
  },
}

const showItemsArguments = (path: string) => [
  '--session',
  '--print-reply',
  '--dest=org.freedesktop.FileManager1',
  '/org/freedesktop/FileManager1',
  'org.freedesktop.FileManager1.ShowItems',
  `array:string:${pathToFileURL(path)}`,
  'string:',
]

/** An empty answer means that the dialog was dismissed. */
async function choice(zenity: readonly string[], kdialog: readonly string[]): Promise<string> {
  const answer = await showDialog(zenity, kdialog)
  if (answer === null)
    throw new Error('To choose files and folders, install “zenity” or “kdialog”.')
  return answer
}

/** Desktops bring one of the two programs; without either, the answer is `null`. */
async function showDialog(
  zenity: readonly string[],
  kdialog: readonly string[],
): Promise<string | null> {
  const programs = { zenity, kdialog }
  const isKde = process.env.XDG_CURRENT_DESKTOP?.includes('KDE')
  const order = isKde ? (['kdialog', 'zenity'] as const) : (['zenity', 'kdialog'] as const)
  for (const program of order) {
    const outcome: Outcome = await runProgram(program, programs[program], utf8Locale())
    if (outcome.code === 0) return outcome.output
    if (outcome.code === 1) return ''
  }
  return null
}

/** A folder is entered, rather than selected in its parent, when its path ends in a slash. */
const insideFolder = (path: string) => (path.endsWith('/') ? path : `${path}/`)

function zenityOpenArguments({
  title,
  selects,
  defaultPath = homedir(),
  filters,
}: OpenDialogOptions) {
  return [
    '--file-selection',
    `--title=${title}`,
    ...(selects === 'folder' ? ['--directory'] : []),
    ...(selects === 'files' ? ['--multiple', '--separator=\n'] : []),
    `--filename=${insideFolder(defaultPath)}`,
    ...zenityFilters(filters),
  ]
}

function zenitySaveArguments({ title, defaultPath, filters }: SaveDialogOptions) {
  return [
    '--file-selection',
    '--save',
    '--confirm-overwrite',
    `--title=${title}`,
    `--filename=${defaultPath}`,
    ...zenityFilters(filters),
  ]
}

const patterns = ({ extensions }: FileFilter) =>
  extensions.flatMap(extension => [`*.${extension}`, `*.${extension.toUpperCase()}`]).join(' ')

const zenityFilters = (filters: readonly FileFilter[] = []) =>
  filters.map(filter => `--file-filter=${filter.name} | ${patterns(filter)}`)

const kdialogFilters = (filters: readonly FileFilter[] = []) =>
  filters.length > 0
    ? [filters.map(filter => `${filter.name} (${patterns(filter)})`).join(' | ')]
    : []

function kdialogOpenArguments({
  title,
  selects,
  defaultPath = homedir(),
  filters,
}: OpenDialogOptions) {
  if (selects === 'folder') return ['--title', title, '--getexistingdirectory', defaultPath]
  const many = selects === 'files' ? ['--multiple', '--separate-output'] : []
  return ['--title', title, ...many, '--getopenfilename', defaultPath, ...kdialogFilters(filters)]
}

function kdialogSaveArguments({ title, defaultPath, filters }: SaveDialogOptions) {
  return ['--title', title, '--getsavefilename', defaultPath, ...kdialogFilters(filters)]
}

const MAX_SOCKET_PATH_BYTES = 107

/** A file in the user's own folder: any user could take the name of an abstract socket. */
function socketIn(folder: string): string {
  mkdirSync(folder, { recursive: true, mode: 0o700 })
  const path = join(folder, 'instance.sock')
  if (Buffer.byteLength(path) <= MAX_SOCKET_PATH_BYTES) return path
  // a short name for the same folder; the descriptor stays open until the process ends
  return `/proc/self/fd/${openSync(folder, 'r')}/instance.sock`
}
