import { join } from 'node:path'
import { createShell, type Shell, type ShellWindow } from '../index'

/** What a test's own steps find in the program; see `start-program`. */
export type Surroundings = {
  readonly shell: Shell
  readonly window: ShellWindow
  /** Tells the test what happened, at once: the program may be about to end. */
  readonly note: (text: string) => void
}

type Step = { readonly id: number; readonly source: string; readonly argument: unknown }

/** A small program with one window, which does what a test sends it. */
const [, , folder = '', pagesFolder = ''] = process.argv
const shell = createShell({
  name: 'Larkspine',
  userDataFolder: join(folder, 'data'),
  pagesFolder,
  bridgeScript: join(folder, 'bridge-script.js'),
})

shell.requests.handle('echo', (_, value) => value)
shell.requests.handle('kindOf', (_, value) => Object.prototype.toString.call(value).slice(8, -1))
shell.requests.handle('processId', () => process.pid)
shell.requests.handle('fail', (_, message) => {
  throw new Error(String(message))
})
shell.requests.handle('isMainFrame', ({ sender, senderFrame }) => senderFrame === sender.mainFrame)

shell.quitOnSignals()
if (!(await shell.start())) shell.exit(3)
const window = await shell.openWindow({ bounds: { width: 900, height: 600 } })
const isLoaded = new Promise(resolve => window.page.on('loadFinished', resolve))
await window.page.load('index.html')
await isLoaded

const note = (text: string) => void process.send?.({ note: text })

process.on('message', async ({ id, source, argument }: Step) => {
  try {
    const step = new Function(`return ${source}`)()
    process.send?.({
      id,
      value: await step({ shell, window, note } satisfies Surroundings, argument),
    })
  } catch (error) {
    process.send?.({ id, failure: String(error) })
  }
})
process.send?.('ready')
