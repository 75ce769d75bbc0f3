/*
 * Checks the date, greeting, number and shortcut helpers against a clock frozen at noon UTC on 15
 * June 2024, so that relative times have fixed answers. Region and platform are read from a global
 * `api`, which tests stub as needed and the shared teardown removes. Time zones are stubbed
 * through the environment instead, so those tests restore it themselves.
 */
import { parseDateKeyAsLocalDate, toLocalDateKey } from '@shared/stats/date-key'

// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { translate } from '../texts/translate'
import { formatDay, formatRelativeTime, getRelativeTimeParts } from './dates'
import { greetingParts } from './greeting'
import { clampScale, cssUrl, formatByteSize, toPercentString } from './numbers'
import { formatShiftShortcut, formatShortcut, isUndoKey } from './shortcuts'

const now = new Date('2024-06-15T12:00:00Z')
const secondsFromNow = (seconds: number) => new Date(now.getTime() + seconds * 1000)

beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('dates', () => {
  // The region decides only the order: Germany gets "15 June", not "15. Juni", because the words
  // stay English.
  it.each([
    ['GB', '15 June 2024'],
    ['DE', '15 June 2024'],
    ['US', 'June 15, 2024'],
  ])('are written as in %s, in the language of the interface', (region, day) => {
    vi.stubGlobal('api', { region })
    expect(formatDay('2024-06-15', 'long')).toBe(day)
  })

  it('keeps the day of a date key wherever it is read', () => {
    vi.stubEnv('TZ', 'Pacific/Honolulu')
    // A bare date given to `new Date` is midnight UTC, still 28 February in Honolulu, ten hours
    // behind.
    expect(parseDateKeyAsLocalDate('2024-02-29').getDate()).toBe(29)
    expect(parseDateKeyAsLocalDate('2024-02-29T10:00').getHours()).toBe(10)
    vi.unstubAllEnvs()
  })

  it.each([
    ['Pacific/Auckland', '2024-06-16'],
    ['Pacific/Honolulu', '2024-06-15'],
  ])('knows the day in %s', (zone, day) => {
    vi.stubEnv('TZ', zone)
    // At 22:00 UTC it is already 10:00 on the 16th in Auckland, but noon on the 15th in Honolulu.
    expect(toLocalDateKey(new Date('2024-06-15T22:00:00Z'))).toBe(day)
    vi.unstubAllEnvs()
  })

  // Minus 90 seconds is exactly -1.5 minutes and rounds towards zero, as `Math.round` does.
  // `toEqual` tells 0 from -0, so -0.2 must not come out as minus zero.
  it.each([
    [-89, { value: -1, unit: 'minute' }],
    [-90, { value: -1, unit: 'minute' }],
    [45 * 86_400, { value: 2, unit: 'month' }],
    [-0.2, { value: 0, unit: 'second' }],
  ])('%d seconds from now', (seconds, parts) => {
    expect(getRelativeTimeParts(secondsFromNow(seconds))).toEqual(parts)
  })

  it('puts relative times into words', () => {
    expect(formatRelativeTime(secondsFromNow(-86_400))).toBe('yesterday')
    expect(formatRelativeTime('no date')).toBe('')
    expect(formatRelativeTime(null)).toBe('')
  })
})

describe('numbers', () => {
  it.each([
    [150, '100%'],
    [42, '42%'],
    [1, '100%'],
    ['0.5', '50%'],
    [-0.2, '-20%'],
    ['center', '0%'],
    ['', '0%'],
  ])('%s as a percentage', (value, text) => expect(toPercentString(value)).toBe(text))

  // 999,600 bytes would round to 1000 kB, so they move on to 0.9996 MB, shown as 1. Terabytes are
  // the last unit, hence 4,000 of them.
  it.each([
    [512, '512 bytes'],
    [999_600, '1 MB'],
    [1_540_000, '1.5 MB'],
    [23_400_000_000, '23 GB'],
    [4_000_000_000_000_000, '4,000 TB'],
  ])('%d bytes', (bytes, text) => expect(formatByteSize(bytes)).toBe(text))

  it('makes scales and addresses safe to use', () => {
    // The fallback of 1 is not clamped, even where the range starts at 2.
    expect(clampScale(Number.NaN, 2, 3)).toBe(1)
    expect(clampScale(9, 0.5, 2)).toBe(2)
    expect(cssUrl('a"b\\c')).toBe('url("a\\"b\\\\c")')
  })
})

it('names shortcuts as the system does', () => {
  expect([formatShortcut('K'), formatShiftShortcut('K')]).toEqual(['Ctrl+K', 'Ctrl+Shift+K'])
  vi.stubGlobal('api', { platform: 'darwin' })
  expect([formatShortcut('K'), formatShiftShortcut('K')]).toEqual(['⌘K', '⇧⌘K'])
})

// The key code decides, not the character: 90 is Z whatever the layout writes, while the French W
// reports 87.
it.each([
  ['US', { key: 'z', keyCode: 90 }, true],
  ['Greek', { key: 'ζ', keyCode: 90 }, true],
  ['Hebrew', { key: 'ז', keyCode: 90 }, true],
  ['French', { key: 'z', keyCode: 90 }, true],
  ['French', { key: 'w', keyCode: 87 }, false],
])('on a %s keyboard, Ctrl with %o undoes: %s', (_, keys, isUndo) => {
  const modifiers = { ctrlKey: true, altKey: false, metaKey: false, shiftKey: false }
  expect(isUndoKey({ ...keys, ...modifiers })).toBe(isUndo)
})

it('greets the same way for as long as the page lives', () => {
  const { before, after } = greetingParts('Ada', translate)
  // The greeting is picked at random, so the second call is compared with the first instead of a
  // fixed text.
  expect(greetingParts(undefined, translate)).toEqual({ before, user: 'writer', after })
})
