/*
 * Runs each computer as a child process with folders of its own and sends it randomly drawn
 * commands. Weather decides what happens: it carries files between the sync folders, has computers
 * write, pull and publish, and notes the marks and settings that were confirmed. After each storm
 * it delivers, pulls and publishes in rounds until nothing is new, then compares what the
 * computers report with each other and with its notes. A workspace lasts up to four storms, and
 * the state that one storm leaves carries on into the next.
 */
import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { clearDbInstance } from '@main/db/database'
import { createComputer } from '@main/sync/testing/computers'
import { SYNC_VERSION_CHOICES } from '@shared/sync/sync-status'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'
import type { ComputerCommands } from './lib/sync-computer'
import { deliver } from './lib/unreliable-cloud'

/**
 * Storms of edits on two and three computers, through a folder that delays, reorders, cuts and
 * duplicates files, with kills, restores, wrong clocks and computers that are offline for long. Once the
 * folder has delivered everything and every choice is answered, all hold the same, and no saved
 * paragraph is gone. In half of the workspaces one computer alone does more than write and change settings:
 * there nobody is ever asked for a choice, and no setting goes back.
 */
const soak: Soak = { usualTimes: 200, run }
export default soak

const EDITS_PER_STORM = 100
const STORMS_PER_WORKSPACE = 4
const MAX_ROUNDS_TO_SETTLE = 12
const DAY_MS = 24 * 60 * 60 * 1000

async function run({ times, seed }: SoakOptions) {
  const { buildTool } = await import(resolve('scripts/lib/build.mjs'))
  const script: string = await buildTool('tests/soak/lib/sync-computer.ts')
  const random = seededRandom(seed)
  const tally = new Map<string, number>()
  // Ten storms make workspaces of four, four and two, since the inner loop stops at `times`.
  for (let done = 0; done < times; done += STORMS_PER_WORKSPACE) {
    const isArrangedByAll = random.next() < 0.5
    const names = ['Attic', 'Boat', 'Cabin'].slice(0, 2 + random.integer(2))
    const computers = names.map(name => new Computer(name, script))
    try {
      const weather = new Weather(computers, random, tally, isArrangedByAll)
      await weather.begin()
      for (let storm = done; storm < Math.min(times, done + STORMS_PER_WORKSPACE); storm += 1) {
        await weather.storm()
      }
    } catch (error) {
      // no seed repeats the moments of the kills, or the names that decide an order
      console.error('sync: left as they were:', ...computers.map(({ folder }) => folder))
      throw error
    }
    await Promise.all(computers.map(computer => computer.remove()))
    console.log(`sync: ${Math.min(times, done + STORMS_PER_WORKSPACE)} storms passed`)
  }
  console.log('sync: pulls ended as', Object.fromEntries(tally))
}

class Computer {
  /**
   * Each computer has a sync folder of its own, and `deliver` is what carries files from one to
   * another.
   */
  readonly syncFolder = mkdtempSync(join(tmpdir(), 'larkspine-sync-'))
  /**
   * Stops the deliveries in `disturb`, in both directions. The computer still writes, pulls and
   * publishes in its own folder.
   */
  isOffline = false
  readonly folder: string
  private child: ChildProcess

  constructor(
    readonly device: string,
    private readonly script: string,
  ) {
    this.folder = createComputer(device, this.syncFolder)
    clearDbInstance()
    this.child = this.start()
  }

  private start = () => fork(this.script, [this.folder], { stdio: 'ignore' })

  /**
   * Answers carry no number, so a computer takes one question at a time: with two open, the first
   * message would answer both.
   */
  async ask<Name extends keyof ComputerCommands>(
    name: Name,
    ...args: Parameters<ComputerCommands[Name]>
  ): Promise<Awaited<ReturnType<ComputerCommands[Name]>>> {
    // Whichever wait loses the race is cancelled through this signal. Without it each answered
    // question would leave an exit listener on the child.
    const answered = new AbortController()
    // Shaped like the arguments of a message event, so that one destructuring fits both ends of
    // the race.
    const ended = once(this.child, 'exit', answered).then(() => [{ failure: 'The process ended' }])
    this.child.send([name, ...args])
    const [{ result, failure }] = await Promise.race([once(this.child, 'message', answered), ended])
    answered.abort()
    if (failure) throw new Error(`${this.device}, ${name}: ${failure}`)
    return result
  }

  private async kill(): Promise<void> {
    // `kill` returns false for a child that is already gone. Waiting for its exit then would never
    // end.
    if (this.child.kill('SIGKILL')) await once(this.child, 'exit')
  }

  async killDuring(work: Promise<unknown>, afterMs: number): Promise<void> {
    // An error counts only if it comes before the time is up, and work that finishes early brings
    // the kill forward. The error that the kill itself causes in `work` is caught by the `then`
    // and goes nowhere.
    const failure = await Promise.race([work.then(() => null, String), sleep(afterMs, null)])
    if (failure) throw new Error(failure)
    await this.kill()
    this.child = this.start()
  }

  async remove(): Promise<void> {
    await this.kill()
    for (const folder of [this.folder, this.syncFolder]) rmSync(folder, { recursive: true })
  }
}

class Weather {
  private readonly saved: string[] = []
  private readonly settings = new Map<string, number>()

  constructor(
    private readonly computers: readonly Computer[],
    private readonly random: Random,
    private readonly tally: Map<string, number>,
    private readonly isArrangedByAll: boolean,
  ) {}

  async begin(): Promise<void> {
    for (let count = 0; count < 12; count += 1) await this.write(this.computers[0]!)
    await this.computers[0]!.ask('turnOnCopies')
    await this.settle()
  }

  async storm(): Promise<void> {
    for (let edit = 0; edit < EDITS_PER_STORM; edit += 1) {
      await this.write(this.random.pick(this.computers))
      const computer = this.random.pick(this.computers)
      if (this.random.next() < 0.04) computer.isOffline = !computer.isOffline
      await this.disturb(computer)
      if (this.random.next() < 0.1) await this.lookAround(this.random.pick(this.computers))
      if (this.isArrangedByAll) await this.unsettle(computer)
      else if (this.random.next() < 0.1) await this.arrangeAlone()
    }
    // `settle` delivers to everyone without looking at this flag. Clearing it lets the next storm
    // start with all online.
    for (const computer of this.computers) computer.isOffline = false
    await this.settle()
    await this.check()
  }

  private seed = () => this.random.integer(2 ** 31)

  private async write(computer: Computer): Promise<void> {
    const mark = `m${this.saved.length}`
    await computer.ask('write', mark, this.seed(), this.isArrangedByAll)
    // Noted after the answer, so a write that fails is not expected later. The mark comes from the
    // length of the list, which is why writes must not overlap: two at once would share a mark.
    this.saved.push(mark)
  }

  private async lookAround(computer: Computer): Promise<void> {
    const value = this.random.integer(2 ** 31)
    await computer.ask('changeSettings', value)
    this.settings.set(computer.device, value)
  }

  private async arrangeAlone(): Promise<void> {
    const mark = `m${this.saved.length}`
    await this.computers[0]!.ask('furnish', mark, this.seed())
    this.saved.push(mark)
  }

  private async disturb(computer: Computer): Promise<void> {
    const { random } = this
    // The bounds add up: 20 % sync, 8 % just publish, 2 % are killed while syncing, 2 % get
    // another clock, and in 68 % nothing happens. The clock value lies within 50 days either way;
    // a draw of 0.75 gives 0.25 * 100 = 25 days.
    const roll = random.next()
    const sync = async () => {
      for (const other of this.othersOf(computer)) {
        if (!computer.isOffline && !other.isOffline) deliver(other, computer, random)
      }
      await this.pull(computer, random.next() < 0.7)
      await computer.ask('publish')
    }
    if (roll < 0.2) await sync()
    else if (roll < 0.28) await computer.ask('publish')
    else if (roll < 0.3) await computer.killDuring(sync(), random.integer(250))
    else if (roll < 0.32)
      await computer.ask('setClock', Math.round((random.next() - 0.5) * 100 * DAY_MS))
  }

  /** What two computers can't always settle by themselves. */
  private async unsettle(computer: Computer): Promise<void> {
    const roll = this.random.next()
    if (roll < 0.03) await computer.ask('arrange', this.seed())
    else if (roll < 0.04) await computer.ask('backUp')
    else if (roll < 0.05) await computer.ask('restore', this.seed())
  }

  private othersOf = (computer: Computer) => this.computers.filter(other => other !== computer)

  private async pull(computer: Computer, answers: boolean): Promise<string> {
    // Null gives no answer to a choice. One is drawn only where all arrange, since elsewhere a
    // pull that comes with a reason is an error.
    const { status, reason } = await computer.ask(
      'pull',
      answers && this.isArrangedByAll ? this.random.pick(SYNC_VERSION_CHOICES) : null,
    )
    this.tally.set(status, (this.tally.get(status) ?? 0) + 1)
    if (status === 'invalid') throw new Error(`${computer.device} met an invalid snapshot`)
    if (!this.isArrangedByAll && reason) {
      throw new Error(`${computer.device} was asked where one could merge: ${reason}`)
    }
    return status
  }

  /** Ends with a round in which nobody publishes and nobody has news. */
  private async settle(): Promise<void> {
    const events: string[] = []
    for (let round = 0; round < MAX_ROUNDS_TO_SETTLE; round += 1) {
      // The list is never cut, so its length before and after a round tells whether there was
      // news, and the whole of it goes into the error.
      const before = events.length
      for (const computer of this.computers) {
        for (const other of this.othersOf(computer)) deliver(other, computer)
        const statuses = [await this.pull(computer, true), await computer.ask('publish')]
        const news = statuses.filter(status => status !== 'none' && status !== 'unchanged')
        events.push(...news.map(status => `${computer.device} ${status}`))
      }
      if (events.length === before) return
    }
    throw new Error(`The computers did not come to rest: ${events.join(', ')}`)
  }

  private async check(): Promise<void> {
    // Keys and values of a Map come in the same order, so entry `of` in the answers is compared
    // with entry `of` in `chosen`.
    const names = [...this.settings.keys()]
    const chosen = [...this.settings.values()]
    const held = await Promise.all(this.computers.map(computer => computer.ask('inspect', names)))
    held.forEach(({ device, rows, media, settings }, at) => {
      if (device !== this.computers[at]?.device)
        throw new Error(`${device} took itself for a clone`)
      if (rows !== held[0]?.rows) throw new Error(`${device} holds other rows`)
      if (media !== held[0]?.media) throw new Error(`${device} holds other media`)
      const isAsChosen = settings.every((values, of) => values.every(each => each === chosen[of]))
      // A restored backup, or the version of another computer, brings its own.
      if (!this.isArrangedByAll && !isAsChosen) throw new Error(`${device} lacks a setting`)
    })
    // A mark found on one computer is enough here, as the rows have just been compared and are
    // equal.
    const found = new Set(held.flatMap(({ marks }) => marks))
    const lost = this.saved.filter(mark => !found.has(mark))
    if (lost.length > 0) throw new Error(`Paragraphs were lost: ${lost}`)
  }
}
