import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { MainProcess } from './in-page/main-process'
import { buildProgram, type Program, type ProgramFolder } from './testing/start-program'

declare const main: MainProcess
declare const early: readonly string[]

let folder: ProgramFolder
let program: Program
let page: Page

const soon = (check: () => void | Promise<void>) => vi.waitFor(check, 15_000)

async function start() {
  program = await folder.start()
  page = await program.page()
}

beforeAll(async () => {
  folder = await buildProgram()
}, 60_000)
afterAll(() => folder.remove())

describe('a page', () => {
  beforeAll(start, 60_000)
  afterAll(() => program.stop())

  it('has its bridge before its first script, for values of every kind', async () => {
    expect(await page.evaluate(() => early)).toContain('request')
    const kinds = await page.evaluate(() => {
      const values = [undefined, new Date(5), new Uint8Array([1, 2]), null, { at: new Date(5) }]
      return Promise.all(values.map(value => main.request('kindOf', [value])))
    })
    expect(kinds.join()).toBe('Undefined,Date,Uint8Array,Null,Object')

    const returned = await page.evaluate(async () => {
      const value = { at: new Date(5), none: undefined, bytes: new Uint8Array([7, 255]), list: [] }
      const echo = (await main.request('echo', [value])) as typeof value
      return [echo.at.getTime(), 'none' in echo, [...echo.bytes], echo.list]
    })
    expect(returned).toEqual([5, true, [7, 255], []])
  })

  it('gets long answers whole, and failures with their message', async () => {
    const isWhole = await page.evaluate(async () => {
      const text = '“ж”'.repeat(200_000)
      return (await main.request('echo', [text])) === text
    })
    expect(isWhole).toBe(true)

    const failure = (channel: string) =>
      page.evaluate(
        each => main.request(each, ['no room']).catch((error: Error) => error.message),
        channel,
      )
    expect(await failure('fail')).toBe('no room')
    expect(await failure('unknown')).toContain('"unknown"')
  })

  it('hears events and sends messages back', async () => {
    await page.evaluate(() => {
      main.on('question', number => main.tell('answer', number, 'yes'))
    })
    const answer = await program.run(
      ({ window }) =>
        new Promise(resolve => {
          window.page.onMessage('answer', (...args) => resolve(args))
          window.page.send('question', 7)
        }),
    )
    expect(answer).toEqual([7, 'yes'])
  })

  it('is told from a frame that it embeds', async () => {
    await page.evaluate(() => document.body.append(document.createElement('iframe')))
    const isMainFrame = () => main.request('isMainFrame', [])
    await soon(() => expect(page.frames()[1]?.evaluate(isMainFrame)).resolves.toBe(false))
    expect(await page.evaluate(isMainFrame)).toBe(true)
  })

  it('reaches nothing outside and opens no window', async () => {
    const outcome = await page.evaluate(async () => ({
      answer: await fetch('http://example.com/').then(
        response => response.status,
        () => 'refused',
      ),
      opened: open('about:blank'),
    }))
    expect(outcome).toEqual({ answer: 'refused', opened: null })
    expect(await program.pages()).toHaveLength(1)
  })

  it('does not leave its document, whatever a script or a link wishes', async () => {
    await page.evaluate(() => {
      addEventListener('beforeunload', () => {
        document.title += '.'
      })
      document.title = ''
    })
    const wishes = [
      () => location.assign('http://example.com/'),
      () => location.assign('early.js'),
      () => location.reload(),
    ]
    let asked = ''
    for (const leave of wishes) {
      asked += '.'
      await page.evaluate(leave)
      await soon(() => expect(page.evaluate(() => document.title)).resolves.toBe(asked))
    }
    expect(await page.evaluate(() => main.request('echo', [location.pathname]))).toBe('/index.html')
  })

  it('is reported when it breaks down, and comes back with its bridge', async () => {
    const gone = program.run(
      ({ window }) => new Promise(resolve => window.page.on('gone', resolve)),
    )
    const session = await page.context().newCDPSession(page)
    session.send('Page.crash').catch(() => {})
    expect(await gone).toMatchObject({ reason: 'crashed' })

    const greeting = await program.run(async ({ window }) => {
      const greeted = new Promise(resolve => window.page.onMessage('loaded', resolve))
      await window.page.reload()
      return [await greeted, window.page.isCrashed]
    })
    expect(greeting).toEqual(['/index.html', false])
  })
})

describe('closing', () => {
  beforeEach(start)
  afterEach(() => program.stop())

  it('is held for as long as the program wants, while the page lives on', async () => {
    await program.run(({ window, shell }) => {
      let attempts = 0
      window.on('close', attempt => {
        attempts += 1
        if (attempts < 3) attempt.hold()
        window.page.send('attempt', attempts)
      })
      shell.on('allWindowsClosed', () => shell.quit())
    })
    await page.evaluate(() => {
      main.on('attempt', number => {
        document.title = `attempt ${number}`
      })
    })
    const clickClose = () => page.close({ runBeforeUnload: true })
    await clickClose()
    await soon(() => expect(page.title()).resolves.toBe('attempt 1'))

    // going back is no leaving, and the next click must not be taken for one
    await page.evaluate(() => {
      const isBack = new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
      history.pushState(null, '', '#/elsewhere')
      history.back()
      return isBack.then(() => true)
    })
    await clickClose()
    await soon(() => expect(page.title()).resolves.toBe('attempt 2'))
    await clickClose()
    expect(await program.ended).toBe(0)
  })

  it('stops when the page itself has something to keep, until it is overruled', async () => {
    await page.evaluate(() => {
      addEventListener('beforeunload', event => event.preventDefault())
    })
    const isOpen = await program.run(async ({ window, shell }) => {
      shell.on('allWindowsClosed', () => shell.quit())
      const refusal = new Promise<{ closeAnyway(): void }>(resolve =>
        window.page.on('unloadRefused', resolve),
      )
      window.close()
      const { closeAnyway } = await refusal
      setImmediate(closeAnyway)
      return !window.isDestroyed
    })
    expect(isOpen).toBe(true)
    expect(await program.ended).toBe(0)
  })

  it('lets a page that is ended without being asked still hand over its text', async () => {
    await program.run(({ window, shell, note }) => {
      shell.requests.handle('store', async (_, text) => {
        await new Promise(resolve => setTimeout(resolve, 100))
        note(String(text))
      })
      window.on('closed', () => note('closed'))
    })
    await page.evaluate(() => {
      addEventListener('pagehide', () => main.request('store', ['the last word']))
    })
    await program.endPage(page)
    await soon(() => expect(program.notes).toEqual(['the last word', 'closed']))
  })

  it('comes first when the process is asked to end, and can stop that twice', async () => {
    await program.run(({ window, shell, note }) => {
      const holdOnce = (name: string) => {
        let isFirst = true
        return (attempt: { hold(): void }) => {
          note(name)
          if (!isFirst) return
          isFirst = false
          attempt.hold()
          setImmediate(shell.quit)
        }
      }
      shell.on('beforeQuit', () => note('beforeQuit'))
      window.on('close', holdOnce('close'))
      shell.on('willQuit', holdOnce('willQuit'))
    })
    process.kill(program.pid, 'SIGTERM')
    expect(await program.ended).toBe(0)
    await soon(() =>
      expect(program.notes.join()).toBe(
        'beforeQuit,close,beforeQuit,close,willQuit,beforeQuit,willQuit',
      ),
    )
  })
})

describe('the process', () => {
  beforeEach(start)
  afterEach(() => program.stop())

  it('runs once, and the second start is told to the first', async () => {
    await program.run(({ shell, note }) => {
      shell.on('secondInstance', () => note('called'))
    })
    const second = await folder.start()
    expect(second.isReady).toBe(false)
    expect(await second.ended).toBe(3)
    await soon(() => expect(program.notes).toEqual(['called']))
  })

  it('takes its browser along when it is killed, and starts again with what pages kept', async () => {
    await page.evaluate(() => localStorage.setItem('kept', 'yes'))
    process.kill(program.pid, 'SIGKILL')
    await start()
    expect(await page.evaluate(() => localStorage.getItem('kept'))).toBe('yes')
  })
})
