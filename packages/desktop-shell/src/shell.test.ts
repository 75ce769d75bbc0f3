/*
 * Starts the desktop shell as a real program and checks it from two sides: `page.evaluate` runs
 * code inside the page, and `program.run` runs code in the program itself, with its `window`,
 * `shell` and `note` at hand. One folder is built for the whole run. The first two groups share
 * one started program among their tests, so what a test leaves behind meets the next one, while
 * the last two groups start a program for each test. Functions handed to either side get the
 * values they need as arguments instead of capturing them. What happens after such a call has
 * returned is collected in `program.notes` and awaited with `soon`.
 */
import { rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { MainProcess } from './in-page/main-process'
import { buildProgram, type Program, type ProgramFolder } from './testing/start-program'

/**
 * These two exist only inside the page; they are declared here so that the functions given to
 * `page.evaluate` pass the type check.
 */
declare const main: MainProcess
declare const early: readonly string[]

/**
 * `start` replaces `program` and `page`, but the folder stays the same, so a later start finds the
 * data that an earlier one kept.
 */
let folder: ProgramFolder
let program: Program
let page: Page

/** A sound file of so many seconds. */
function silence(seconds: number): Buffer {
  // One channel with one byte for each sample makes the byte rate equal to the sample rate: 20
  // seconds are 160,000 bytes of sound.
  const rate = 8000
  const header = Buffer.alloc(44)
  // The four zero bytes only hold the place of the size, which the next step writes at offset 4.
  // It counts all that follows it: 36 bytes of header and the sound, 160,036 for 20 seconds.
  header.write('RIFF\0\0\0\0WAVEfmt ')
  header.writeUInt32LE(36 + rate * seconds, 4)
  header.writeUInt32LE(16, 16)
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(1, 22)
  header.writeUInt32LE(rate, 24)
  header.writeUInt32LE(rate, 28)
  header.writeUInt16LE(1, 32)
  header.writeUInt16LE(8, 34)
  header.write('data', 36)
  header.writeUInt32LE(rate * seconds, 40)
  // Samples of eight bits are unsigned, so silence is the middle value 128 and not 0.
  return Buffer.concat([header, Buffer.alloc(rate * seconds, 128)])
}

/**
 * Repeats the check until it neither throws nor rejects, for a minute at most. The check must
 * therefore contain an assertion, and a promise in it must be returned.
 */
const soon = (check: () => void | Promise<void>) => vi.waitFor(check, 60_000)

async function start() {
  program = await folder.start()
  page = await program.page()
}

beforeAll(async () => {
  folder = await buildProgram({
    'empty.html': '<!doctype html><html lang="en"><title>Empty</title>',
  })
})
afterAll(() => folder.remove())

describe('a page', () => {
  beforeAll(start)
  afterAll(() => program.stop())

  it('has its bridge before its first script, for values of every kind', async () => {
    expect(await page.evaluate(() => early)).toContain('request')
    const kinds = await page.evaluate(() => {
      const values = [undefined, new Date(5), new Uint8Array([1, 2]), null, { at: new Date(5) }]
      return Promise.all(values.map(value => main.request('kindOf', [value])))
    })
    expect(kinds.join()).toBe('Undefined,Date,Uint8Array,Null,Object')

    const returned = await page.evaluate(async () => {
      // Plain JSON would lose most of this: the date would become a string, `none` would vanish,
      // and the bytes would become an ordinary object.
      const value = { at: new Date(5), none: undefined, bytes: new Uint8Array([7, 255]), list: [] }
      const echo = (await main.request('echo', [value])) as typeof value
      // The echo is taken apart inside the page, so that the way back to the test cannot change
      // its kinds. `in` tells a key that holds `undefined` from one that was dropped.
      return [echo.at.getTime(), 'none' in echo, [...echo.bytes], echo.list]
    })
    expect(returned).toEqual([5, true, [7, 255], []])
  })

  it('sends and gets texts of any length and script whole, and failures with their message', async () => {
    const texts = [
      '“ж”'.repeat(200_000),
      `It’s “Zoë’s” 🪻 \\u2019 it's 'C:\\new' \ud83e \u2028 ${'plain words '.repeat(20)}`,
      "Она сказала: «it's \\ так» 🪻",
    ]
    const returned = await page.evaluate(
      each => Promise.all(each.map(text => main.request('echo', [text]))),
      texts,
    )
    // the texts themselves would fill the screen
    expect(returned.map((text, at) => text === texts[at])).toEqual([true, true, true])

    // The rejection is caught inside the page, so the evaluation succeeds and returns the bare
    // message, without anything that Playwright would add to an error.
    const failure = (channel: string) =>
      page.evaluate(
        each => main.request(each, ['no room']).catch((error: Error) => error.message),
        channel,
      )
    expect(await failure('fail')).toBe('no room')
    expect(await failure('unknown')).toContain('"unknown"')
  })

  it('hears events and sends messages back', async () => {
    // The page has to listen before the program sends its question, so this step is awaited first.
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
    // The first entry is the main frame and the second the embedded one. Until that frame exists
    // and has its bridge the check fails and is tried again.
    await soon(() => expect(page.frames()[1]?.evaluate(isMainFrame)).resolves.toBe(false))
    expect(await page.evaluate(isMainFrame)).toBe(true)
  })

  it('reaches nothing outside and opens no window', async () => {
    // An answer of any kind would show up as a status number, and only a failed request gives
    // `refused`. `open` returns `null` when no window was made; the count of pages below confirms
    // it.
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
    // Each attempt to leave adds one dot to the title. A new document would lose both the title
    // and this listener, so the title can match the number of attempts only if every attempt was
    // made and the same document survived them all.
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
    // Grows in step with the title: after the second wish both must be `..`.
    let asked = ''
    for (const leave of wishes) {
      asked += '.'
      await page.evaluate(leave)
      await soon(() => expect(page.evaluate(() => document.title)).resolves.toBe(asked))
    }
    expect(await page.evaluate(() => main.request('echo', [location.pathname]))).toBe('/index.html')
  })

  it('plays an audio file from any place in it', async () => {
    const song = join(folder.folder, 'song.wav')
    writeFileSync(song, silence(20))
    await program.run(
      ({ shell }, path) => shell.schemes.serveFiles('larkspine-audio', () => path),
      song,
    )
    const place = await page.evaluate(async () => {
      const audio = new Audio('larkspine-audio://song')
      // From here on the length is known, so 15 is a place within the 20 seconds of the file.
      await new Promise(resolve => audio.addEventListener('loadedmetadata', resolve))
      audio.currentTime = 15
      await new Promise(resolve => audio.addEventListener('seeked', resolve))
      return audio.currentTime
    })
    expect(place).toBe(15)
  })

  it('keeps its zoom when it is loaded anew', async () => {
    // The ratio equals the zoom factor where the display itself has a scale of 1, which the
    // expected numbers rely on.
    const zoom = () => page.evaluate(() => devicePixelRatio)
    // The wait for `load` begins together with the reload; begun afterwards, it could miss the
    // event.
    const reload = () =>
      Promise.all([page.waitForEvent('load'), program.run(({ window }) => window.page.reload())])
    await program.run(({ window }) => window.page.setZoomFactor(1.5))
    await soon(() => expect(zoom()).resolves.toBe(1.5))
    for (let times = 0; times < 6; times++) await reload()
    await soon(() => expect(zoom()).resolves.toBe(1.5))

    // Shows that a factor of 1 is kept as well, and leaves the shared page unzoomed for the tests
    // that follow.
    await program.run(({ window }) => window.page.setZoomFactor(1))
    await reload()
    expect(await zoom()).toBe(1)
  })

  it('shows a frame while it is still empty, as a new window hears no key before that', async () => {
    const load = (document: string) =>
      Promise.all([
        page.waitForEvent('load'),
        program.run(({ window }, name) => window.page.load(name), document),
      ])
    await load('empty.html')
    // The browser records this entry only when some content has been painted, which an empty body
    // does not supply. One entry and no child elements therefore mean that a frame was shown
    // before the document had anything in it.
    const seen = () =>
      page.evaluate(() => [
        performance.getEntriesByName('first-contentful-paint').length,
        document.body.childElementCount,
      ])
    const isShown = soon(() => expect(seen()).resolves.toEqual([1, 0]))
    // The usual document is loaded again even if the check fails, because the next tests use the
    // same page.
    await isShown.finally(() => load('index.html'))
  })

  it('tells where a file lies that was picked or dropped', async () => {
    const path = join(folder.folder, 'sail & wind.txt')
    writeFileSync(path, 'salt')
    // A file that a script makes has no place on the disk, so the file is put into the input
    // through the browser's debugging protocol. The `input` declared by the first expression is
    // still known to the second one.
    const session = await page.context().newCDPSession(page)
    const { result } = await session.send('Runtime.evaluate', {
      expression: `const input = document.createElement('input'); input.type = 'file'; input`,
    })
    await session.send('DOM.setFileInputFiles', { files: [path], objectId: result.objectId })
    const found = await session.send('Runtime.evaluate', {
      expression: 'main.pathOfFile(input.files[0])',
      awaitPromise: true,
    })
    expect(found.result.value).toBe(path)
  })

  it('is reported when it breaks down, and comes back with its bridge', async () => {
    await program.run(({ window, note }) => {
      window.page.on('gone', ({ reason }) => note(reason))
    })
    const session = await page.context().newCDPSession(page)
    // A crashing page may never answer this command, so it is not awaited, and a rejection is
    // swallowed.
    session.send('Page.crash').catch(() => {})
    await soon(() => expect(program.notes).toEqual(['crashed']))

    const greeting = await program.run(async ({ window }) => {
      // The listener is set before the reload, because the message arrives while the page comes
      // back.
      const greeted = new Promise(resolve => window.page.onMessage('loaded', resolve))
      await window.page.reload()
      return [await greeted, window.page.isCrashed]
    })
    expect(greeting).toEqual(['/index.html', false])
  })
})

describe('beside its windows, the program', () => {
  beforeAll(start)
  afterAll(() => program.stop())

  it('prints a document on pages of the size that it names', async () => {
    const pdf = await program.run(async ({ shell }) => {
      // The break after the last paragraph adds no empty page, so two paragraphs give two pages.
      const html = `<style>@page { size: 100mm 50mm } p { break-after: page }</style><p>One<p>Two`
      return Buffer.concat(await shell.printToPdf(html)).toString('latin1')
    })
    expect(pdf).toMatch(/^%PDF/)
    // The word boundary keeps `/Type /Pages`, the node that lists the pages, out of the count.
    expect(pdf.match(/\/Type \/Page\b/g)).toHaveLength(2)
    // In points of 1/72 inch, 100 mm are 283.46 and 50 mm are 141.73; the pattern leaves room for
    // rounding.
    expect(pdf).toMatch(/\/MediaBox \[0 0 28[23]\S* 14[12]/)
  })

  it('prints pictures that the document carries and those that are read for it', async () => {
    const dot = 'R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs='
    const print = (address: string) =>
      program.run(
        async ({ shell }, { address, dot }) => {
          const html = `<img src="data:image/gif;base64,${dot}"><img alt="" src="${address}">`
          const pdf = await shell.printToPdf(html, {
            // The three outcomes are all tried: `null` leaves the picture out and printing goes
            // on, an error makes the whole printing fail, and bytes with a type become a picture.
            // The address arrives as written, with `%2F` still encoded.
            readFile: async url => {
              if (url.startsWith('https:')) return null
              if (url !== 'photo://1%2Fharbour.gif') throw new Error(`There is no ${url}`)
              return { type: 'image/gif', bytes: Buffer.from(dot, 'base64') }
            },
          })
          return Buffer.concat(pdf)
            .toString('latin1')
            .match(/\/Subtype \/Image/g)?.length
        },
        { address, dot },
      )
    // One picture is carried by the document and one is read for it; with the refused address only
    // the carried one remains.
    expect(await print('photo://1%2Fharbour.gif')).toBe(2)
    expect(await print('https://example.org/harbour.gif')).toBe(1)
    await expect(print('photo://gone')).rejects.toThrow('There is no photo://gone')
  })

  it('shows a web page that can ask nothing of it', async () => {
    // Runs in the web page and posts three findings, which the array joins with commas: whether
    // `main` exists there, the answer to the request for permission, and the referrer.
    const report = `Notification.requestPermission().then(permission => fetch('/report', {
      method: 'POST',
      body: [typeof main, permission, document.referrer],
    }))`
    const site = createServer(async (request, response) => {
      response.end(`<!doctype html><script>${report}</script>`)
      if (request.url === '/report') answers.push(await text(request))
    })
    const answers: string[] = []
    await new Promise<void>(resolve => site.listen(0, '127.0.0.1', resolve))
    const url = `http://127.0.0.1:${(site.address() as AddressInfo).port}/`
    const open = () =>
      program.run(
        ({ shell }, address) =>
          shell.openExternalPage({ url: address, referrer: 'http://larkspine.test/' }),
        url,
      )
    await open()
    await soon(() => expect(answers).toEqual(['undefined,denied,http://larkspine.test/']))

    // Connections kept alive would hold up `close`. Once the server is gone, the same address must
    // make `open` fail.
    site.closeAllConnections()
    await new Promise(resolve => site.close(resolve))
    await expect(open()).rejects.toThrow('could not be loaded')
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
        // The first two attempts are held and the third goes through, which closes the last window
        // and makes the program quit with code 0.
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
      // Listens before going back so that the event is not missed, and ends in `true` because the
      // event itself is of no use outside the page.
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
      // Put off until this function has returned, since closing the last window makes the program
      // quit and the answer has to get out first.
      setImmediate(closeAnyway)
      return !window.isDestroyed
    })
    expect(isOpen).toBe(true)
    expect(await program.ended).toBe(0)
  })

  it('lets a page that is ended without being asked still hand over its text', async () => {
    await program.run(({ window, shell, note }) => {
      shell.requests.handle('store', async (_, text) => {
        // The work outlasts the arrival of the text by 100 ms, so the order of the notes shows
        // that `closed` waits for the handler to finish and not merely for the message.
        await new Promise(resolve => setTimeout(resolve, 100))
        note(String(text).trim())
      })
      window.on('closed', () => note('closed'))
    })
    await page.evaluate(() => {
      // The spaces make the message large, and the words at its very end prove that it arrived
      // whole.
      const text = `${' '.repeat(400_000)}the last word`
      addEventListener('pagehide', () => main.request('store', [text]))
    })
    await program.endPage(page)
    await soon(() => expect(program.notes).toEqual(['the last word', 'closed']))
  })

  it('takes a window off the list as soon as it is removed, and tells when it has gone', async () => {
    const left = await program.run(({ window, shell, note }) => {
      window.on('closed', () => note('closed'))
      window.destroy()
      // Read in the same turn as `destroy`, so the list must already be empty without any waiting.
      return shell.windows.length
    })
    expect(left).toBe(0)
    await soon(() => expect(program.notes).toEqual(['closed']))
  })

  it('comes first when the process is asked to end, and can stop that twice', async () => {
    await program.run(({ window, shell, note }) => {
      // Notes every call, but holds only the first and then quits anew, once the current event is
      // through.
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
    // The signal brings `beforeQuit` and a held `close`; the second quit gets past `close` to a
    // held `willQuit`; the third finds no window left and goes from `beforeQuit` straight to
    // `willQuit` and the end.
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
    // Uses the same folder as the running program, so it finds the lock taken and does not become
    // ready.
    const second = await folder.start()
    expect(second.isReady).toBe(false)
    expect(await second.ended).toBe(3)
    await soon(() => expect(program.notes).toEqual(['called']))
  })

  it('takes its browser along when it is killed, and starts again with what pages kept', async () => {
    await page.evaluate(() => localStorage.setItem('kept', 'yes'))
    process.kill(program.pid, 'SIGKILL')
    // Assigns the new program to `program`, so that is the one stopped after the test.
    await start()
    expect(await page.evaluate(() => localStorage.getItem('kept'))).toBe('yes')
  })

  it('starts though a power cut has spoilt what its browser remembered of the window helper', async () => {
    await program.run(({ shell }) => void setImmediate(() => shell.exit(0)))
    await program.ended
    // Removes only the stored scripts of the service worker and leaves the rest of the profile.
    // Without `force`, a folder that is not there makes the test fail instead of passing for
    // nothing.
    rmSync(join(folder.folder, 'data/browser/Default/Service Worker/ScriptCache'), {
      recursive: true,
    })
    await start()
    expect(await page.title()).toBe('Fixture')
  })

  it.each([
    [
      'it has said so',
      () =>
        program.run(({ shell }) => {
          shell.relaunchOnExit()
          setImmediate(() => shell.exit(0))
        }),
    ],
    [
      'it was started while it ended',
      async () => {
        // The first `willQuit` is held, so the program lingers in its end while the other start
        // arrives. The quit sent afterwards finds `isStored` set and goes through.
        await program.run(({ shell, note }) => {
          let isStored = false
          shell.on('willQuit', attempt => {
            if (isStored) return
            isStored = true
            attempt.hold()
            note('storing')
          })
          shell.quit()
        })
        await soon(() => expect(program.notes).toEqual(['storing']))
        expect((await folder.start()).isReady).toBe(false)
        await program.run(({ shell }) => void setImmediate(() => shell.quit()))
      },
    ],
  ])('starts again after its end when %s', async (_, end) => {
    await end()
    expect(await program.ended).toBe(0)
    // No page or no answer yet counts as `undefined`, and the question is repeated until the
    // relaunched program replies.
    const askProcessId = async () =>
      (await folder.pageOfOther())?.evaluate(() => main.request('processId', []))
    const processId = await vi.waitUntil(() => askProcessId().catch(() => undefined), 60_000)
    expect(processId).not.toBe(program.pid)
    // asked to end, it would answer the start of the next test meanwhile
    process.kill(Number(processId), 'SIGKILL')
  })
})
