// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { EndReason, WaymarkConfig } from './types'
import { waymark } from './waymark'

beforeEach(() => {
  // Waiting times pass only when a test advances them, so a wait of a minute costs no real time.
  vi.useFakeTimers()
  // nothing has a layout here
  Element.prototype.checkVisibility = () => true
  Element.prototype.animate = vi.fn()
  document.body.innerHTML = '<button id="one">One</button><button id="two">Two</button>'
})
afterEach(() => vi.useRealTimers())

/**
 * Events dispatched by a script have `isTrusted` false, so the pointer gate lets these clicks pass
 * without judging them. The tests here cover the buttons and the steps' actions, not the blocking
 * of the page.
 */
const click = (selector: string) =>
  document
    .querySelector<HTMLElement>(selector)!
    .dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1 }))
const title = () => document.querySelector('.waymark-popover-title')?.textContent
/**
 * One second of fake time. The async variant also lets promises go on between timers, which the
 * plain one wouldn't.
 */
const settle = () => vi.advanceTimersByTimeAsync(1000)

function start(config: WaymarkConfig) {
  const reasons: (EndReason | undefined)[] = []
  const tour = waymark({
    animate: false,
    ...config,
    // Stands after the spread, so a test's config can't replace it. The returned array is the one
    // this hook fills, so reasons that come later show up in it too.
    onDestroyed: (_element, _step, { reason }) => reasons.push(reason),
  })
  tour.drive()
  return { tour, reasons }
}

const step = (name: string, more = {}) => ({
  element: `#${name}`,
  popover: { title: name },
  ...more,
})

it('goes on by its buttons, and leaves nothing behind', async () => {
  const { tour, reasons } = start({ steps: [step('one'), step('two')] })
  await settle()
  expect([title(), tour.isFirstStep(), tour.isLastStep()]).toEqual(['one', true, false])
  click('.waymark-popover-next-btn')
  await settle()
  expect(title()).toBe('two')
  expect(document.querySelector('.waymark-popover-next-btn')?.textContent).toBe('Done')
  click('.waymark-popover-next-btn')
  // No time is advanced after the click, so the end of the tour has to happen within the click
  // itself.
  expect(reasons).toEqual(['done'])
  expect(document.querySelector('[class*="waymark"], [id*="waymark"]')).toBeNull()
})

it('goes on by the action of a step, once for a double click', async () => {
  const { tour } = start({
    steps: [step('one', { advanceOn: 'click' }), step('one', { advanceOn: 'click' }), step('two')],
  })
  await settle()
  click('#one')
  await vi.advanceTimersByTimeAsync(50)
  expect(tour.getActiveIndex()).toBe(1)
  // `detail` 2 marks this as the second click of a double click. It comes 50 ms after the first,
  // when step 1 is already active, and must not count as that step's action.
  const second = new MouseEvent('click', { bubbles: true, detail: 2 })
  document.querySelector('#one')!.dispatchEvent(second)
  await settle()
  expect(tour.getActiveIndex()).toBe(1)
})

it('asks once before it leaves an action out', async () => {
  const { tour } = start({ steps: [step('one', { advanceOn: 'click' }), step('two')] })
  await settle()
  click('.waymark-popover-next-btn')
  // The first press on Next only shows the hint and stays at index 0; the second one passes the
  // step without its action.
  expect([tour.getActiveIndex(), document.body.textContent]).toEqual([
    0,
    expect.stringContaining('Press Next again'),
  ])
  click('.waymark-popover-next-btn')
  expect(tour.getActiveIndex()).toBe(1)
})

it('waits for an element, and passes over one that never comes', async () => {
  const steps = [step('one'), step('late', { waitForElement: 500 }), step('two')]
  const { tour } = start({ steps })
  await settle()
  tour.moveNext()
  // 100 ms is within the wait of 500, so the old step still shows. After another 1000 ms the wait
  // is over and the tour has passed on to the third step.
  await vi.advanceTimersByTimeAsync(100)
  expect(title()).toBe('one')
  await settle()
  expect(title()).toBe('two')

  tour.moveTo(0)
  await settle()
  tour.moveNext()
  // This time the element arrives during the wait, so its step is shown rather than passed over.
  document.body.insertAdjacentHTML('beforeend', '<i id="late">Late</i>')
  await vi.advanceTimersByTimeAsync(100)
  expect(title()).toBe('late')
})

it('waits for a slow page without leaving its step out, and says how to go on without it', async () => {
  // An endless wait means that the step is never passed over by itself, however long the page
  // takes.
  const opening = step('late', { waitForElement: Number.POSITIVE_INFINITY })
  const { tour } = start({
    steps: [step('one', { advanceOn: 'click' }), opening, step('two')],
    waitHint: 'Still opening',
  })
  const openSlowly = async () => {
    click('#one')
    // The page takes away the clicked button while the next element is still missing. The old
    // popover has to stay all the same, as it carries the hint.
    document.querySelector('#one')!.remove()
    await vi.advanceTimersByTimeAsync(60_000)
  }
  await settle()
  await openSlowly()
  expect([title(), document.body.textContent]).toEqual([
    'one',
    expect.stringContaining('Still opening'),
  ])
  document.body.insertAdjacentHTML('beforeend', '<i id="late">Late</i>')
  await settle()
  expect([title(), document.body.textContent]).toEqual([
    'late',
    expect.not.stringContaining('Still opening'),
  ])

  // The first round removed `#one`, so it is put back for the second. The same line takes `#late`
  // away, which makes the tour wait for it again.
  document.querySelector('#late')!.outerHTML = '<b id="one">One</b>'
  tour.moveTo(0)
  await settle()
  await openSlowly()
  // Here `#late` never comes. Next is the reader's way out of the endless wait, and leads past the
  // missing step.
  click('.waymark-popover-next-btn')
  await settle()
  expect(title()).toBe('two')
})

it('leaves the focus in a field that may be used, also while it waits for a slow page', async () => {
  document.body.insertAdjacentHTML('beforeend', '<input id="field">')
  const opening = step('late', { waitForElement: Number.POSITIVE_INFINITY })
  const steps = [step('one', { advanceOn: 'click' }), opening, step('two')]
  const { tour } = start({ steps, allowedElements: '#field' })
  await settle()
  const field = document.querySelector<HTMLInputElement>('#field')!
  // The field is focused after the first popover has taken the focus. From here on, neither the
  // wait nor a new popover may move it.
  field.focus()
  click('#one')
  document.querySelector('#one')!.remove()
  await vi.advanceTimersByTimeAsync(60_000)
  expect([document.activeElement, title()]).toEqual([field, 'one'])
  document.body.insertAdjacentHTML('beforeend', '<i id="late">Late</i>')
  await settle()
  expect([document.activeElement, title()]).toEqual([field, 'late'])
  tour.moveNext()
  await settle()
  expect([document.activeElement, title()]).toEqual([field, 'two'])
})

it('goes on when the page takes the element away, and follows one that takes its place', async () => {
  const { tour } = start({ steps: [step('one'), step('two')] })
  await settle()
  // Setting `outerHTML` makes a new node that matches the same selector, so the tour has to follow
  // it without leaving the step.
  document.querySelector('#one')!.outerHTML = '<button id="one">New</button>'
  await settle()
  expect(tour.getActiveElement()?.textContent).toBe('New')
  // Nothing replaces the button now, and the step sets no wait, so the tour goes on to the next
  // step.
  document.querySelector('#one')!.remove()
  await settle()
  expect(title()).toBe('two')
})

it('lets a hook decide about the end, and remembers who asked for it', async () => {
  const onDestroyStarted = vi.fn()
  const { tour, reasons } = start({ steps: [step('one')], onDestroyStarted })
  await settle()
  click('.waymark-popover-close-btn')
  // With this hook set, the close button only asks: the hook has been called once and the tour
  // still runs.
  expect([onDestroyStarted.mock.calls.length, tour.isActive()]).toEqual([1, true])
  tour.destroy()
  // The reason is that of the first request, the close button, though the call that ended the tour
  // was `destroy`.
  expect(reasons).toEqual(['close'])
})

it('ends when another tour begins', async () => {
  const { reasons } = start({ steps: [step('one')] })
  await settle()
  // The first tour isn't ended by hand. Starting the second must end it, with a reason of its own.
  const { tour } = start({ steps: [step('two')] })
  await settle()
  expect([reasons, title()]).toEqual([['replaced'], 'two'])
  // The second tour is still running after the checks, so it is ended here and can't reach into
  // another test.
  tour.destroy()
})
