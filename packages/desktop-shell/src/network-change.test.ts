/*
 * Runs a real program on a network of its own and changes that network while the page is waiting.
 * Six pictures are held back first, so that they occupy the browser's connections; then the page
 * asks for six different things at once, and a second window opens. A new network link makes the
 * page report that it is online, after which the pictures are served. Each outcome becomes a note,
 * and the sorted notes must match a fixed list.
 */
import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { buildProgram } from './testing/start-program'

const PAGE = `<!doctype html><html lang="en"><meta charset="utf-8"><title>Busy</title>
<script src="busy.js"></script>`

/** The browser opens six connections at a time. Each picture of the harbour keeps one until the test serves it. */
const SCRIPT = `
const worker = new Worker('worker.js')
const loaded = element => new Promise((resolve, reject) => {
  element.onload = resolve
  element.onerror = reject
  document.head.append(element)
})
const text = 'It rained. '.repeat(50_000)
const wishes = {
  save: () => main.request('save', [text]),
  read: () => main.request('read', []),
  chunk: () => import('./chunk.js'),
  style: () => loaded(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: 'a.css' })),
  picture: () => loaded(Object.assign(new Image(), { src: 'dot.svg' })),
  worker: () => new Promise((resolve, reject) => {
    worker.onmessage = ({ data }) => data === 'loaded' ? resolve() : reject(data)
    worker.postMessage('fetch')
  }),
}
main.on('ask', () => {
  for (const [name, ask] of Object.entries(wishes)) {
    ask().then(() => main.tell('outcome', name, 'done'), () => main.tell('outcome', name, 'failed'))
  }
})
addEventListener('online', () => main.tell('online'))
worker.onmessage = () => {
  for (const id of [1, 2, 3, 4, 5, 6]) new Image().src = 'uploaded-image://harbour-' + id
}
`

/**
 * Tries out what the test needs: a network namespace without root rights, and a pair of virtual
 * links in it. Where the command is missing or refused, the status isn't 0 and the test is
 * skipped.
 */
const canHaveOwnNetwork =
  spawnSync('unshare', ['-rn', 'ip', 'link', 'add', 'type', 'veth']).status === 0

test.skipIf(!canHaveOwnNetwork)(
  'what a page waits for arrives when the network changes meanwhile',
  async () => {
    // The worker posts 'ready' when its script has run, and only then does the page ask for the
    // six pictures. Its own script is therefore loaded before they take the connections.
    const folder = await buildProgram({
      'busy.html': PAGE,
      'busy.js': SCRIPT,
      'worker.js': `postMessage('ready')
        onmessage = () => fetch('part.txt').then(() => postMessage('loaded'), () => postMessage('failed'))`,
      'chunk.js': 'export {}',
      'a.css': '',
      'part.txt': 'part',
      'dot.svg': '<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>',
    })
    const program = await folder.startOnOwnNetwork()
    try {
      await program.run(
        async ({ shell, window, note }, picture) => {
          const { execFileSync } = process.getBuiltinModule('node:child_process')
          shell.requests.handle('save', () => note('saved'))
          shell.requests.handle('read', () => 'The harbour lay still. '.repeat(50_000))
          // The promise below runs its callback at once, so this placeholder is replaced before
          // anything can call it.
          let servePictures = (_path: string) => {}
          const served = new Promise<string>(resolve => {
            servePictures = resolve
          })
          let held = 0
          const allHeld = new Promise<void>(resolve => {
            // All six requests get the same promise, so one call of `servePictures` answers them
            // together.
            shell.schemes.serveFiles('uploaded-image', () => {
              held += 1
              if (held === 6) resolve()
              return served
            })
          })
          window.page.onMessage('outcome', (name, outcome) => note(`${name} ${outcome}`))
          await window.page.load('busy.html')
          // Asking before all six are held would leave a connection free, and some wishes could be
          // met before the network changes.
          await allHeld
          window.page.send('ask')
          const second = await shell.openWindow({ bounds: { width: 400, height: 400 } })
          second.page.onMessage('loaded', path => note(`second window ${path}`))
          await second.page.load('index.html')

          // Listens before the link is added, as the event could otherwise pass unheard.
          const online = new Promise(resolve => window.page.onMessage('online', resolve))
          const addLink =
            'ip link add one type veth peer two; ip link set one up; ip link set two up'
          // With `-e` the shell stops at the first command that fails, and `execFileSync` then
          // throws, so the test doesn't go on with half a network.
          execFileSync('sh', ['-ec', `${addLink}; ip address add 10.1.1.1/24 dev one`])
          await online
          servePictures(picture)
        },
        join(folder.folder, 'pages', 'dot.svg'),
      )
      const expected = [
        'chunk done',
        'picture done',
        'read done',
        'save done',
        'saved',
        'second window /index.html',
        'style done',
        'worker done',
      ]
      // Notes arrive in no fixed order, hence the sorting. The whole list is compared, so a wish
      // that failed or was reported twice never matches.
      await vi.waitFor(() => expect(program.notes.toSorted()).toEqual(expected), 60_000)
    } finally {
      await program.stop()
      folder.remove()
    }
  },
)
