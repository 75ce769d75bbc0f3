import { readFile } from 'node:fs/promises'
import { homedir } from 'node:os'
import { join } from 'node:path'
import { APP_NAME } from '@content/product'
import { writeFileAtomic } from '@main/storage/atomic-write'
import { debugLogger } from '@main/utils/logger'
import { type Installation, versionFolder } from './installation'

/** Puts an unpacked release into the desktop's menu, and follows it when its folder has moved. */
export async function keepDesktopEntry(installation: Installation | null): Promise<void> {
  if (!installation || process.platform !== 'linux') return
  const data = process.env.XDG_DATA_HOME || join(homedir(), '.local', 'share')
  const file = join(data, 'applications', 'larkspine.desktop')
  const entry = desktopEntry(installation)
  if ((await readFile(file, 'utf8').catch(() => null)) === entry) return
  await writeFileAtomic(file, entry).catch(error =>
    debugLogger.system('warn', 'Could not write the desktop entry', error),
  )
}

/** With `TryExec`, the menu drops the entry once the program's folder is deleted. */
const desktopEntry = (installation: Installation) => `[Desktop Entry]
Type=Application
Name=${APP_NAME}
TryExec=${escaped(join(installation.root, 'larkspine'))}
Exec=${escaped(quoted(join(installation.root, 'larkspine')))}
Icon=${escaped(join(versionFolder(installation, installation.version), 'resources', 'icon.svg'))}
Categories=Office;
StartupWMClass=${APP_NAME}
`

/** An argument of a command line; the percent sign would begin a placeholder. */
const quoted = (path: string) => `"${path.replace(/["`$\\]/g, '\\$&').replaceAll('%', '%%')}"`

/** Every value is unescaped once more when the file is read. */
const escaped = (value: string) => value.replaceAll('\\', '\\\\')
