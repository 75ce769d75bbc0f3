/*
 * Checks how colour text is read, measured for contrast and adapted into readable accents, using
 * literal inputs with worked results. The cases call the real colour parser and contrast formula
 * with nothing mocked, so an expected value can shift when those libraries round or map colours
 * differently. No state is shared, and the cases can run in any order.
 */
import { describe, expect, it } from 'vitest'
import { getColorContrast, pickMostContrastingColor, readableFillText } from './contrast'
import { hexAlpha, hexWithAlpha, normalizeHexColor } from './hex'
import { normalizeThemeColor, parseOklch, themeColorToHex } from './read-color'
import { readableThemeColor } from './readable-accent'

describe('reading colours', () => {
  // Each row passes through parsing, range limits and formatting. Lightness 1.2 is clamped to 1
  // and hue -30 wraps to 330, while chroma is refused rather than clamped: 0.5 is the last value
  // accepted and 0.51 gives null. An infinite number, a `none` channel or an unclosed bracket
  // gives null too.
  it.each([
    ['#ffffff', 'oklch(1 0 0)'],
    ['#000000', 'oklch(0 0 0)'],
    [' #808080 ', 'oklch(0.5998708 0 0)'],
    ['oklch(48.9% 0.15367 32.52)', 'oklch(0.489 0.15367 32.52)'],
    ['oklch(1.2 0.1 -30 / 50%)', 'oklch(1 0.1 330 / 0.5)'],
    ['oklch(0.5 0.5 20)', 'oklch(0.5 0.5 20)'],
    ['oklch(0.5 0.51 20)', null],
    ['oklch(0.5 0.1 1e999)', null],
    ['oklch(none 0.1 20)', null],
    ['aabbcc', null],
    ['rgb(0 0 0', null],
    ['hsl(210 40%', null],
    ['currentcolor', null],
    ['rgb(0 0 0 / var(--a))', null],
    ['', null],
  ])('%s', (text, expected) => expect(normalizeThemeColor(text)).toBe(expected))

  it('reads the bare components that older themes stored', () => {
    expect(themeColorToHex('210 40% 98%')).toBe('#f8fafc')
    expect(normalizeThemeColor('210 40% 98%')).toBe(normalizeThemeColor('hsl(210 40% 98%)'))
  })

  it('brings colours that no screen shows inside its range', () => {
    // Only the shape is checked, since the exact hex depends on how the library maps the colour
    // into range.
    expect(themeColorToHex('lch(50 150 30)')).toMatch(/^#[0-9a-f]{6}$/)
    expect(themeColorToHex('rgb(0 0 0 / 50%)')).toBe('#00000080')
    expect(themeColorToHex('no colour')).toBe('#000000')
  })

  it.each([
    [' #abc ', '#AABBCC'],
    ['#abcd', '#AABBCCDD'],
    ['#aabbcc80', '#AABBCC80'],
    ['#abcde', null],
  ])('hex %s', (text, expected) => expect(normalizeHexColor(text)).toBe(expected))

  it('changes the alpha of a hex colour', () => {
    // The short form is expanded first, then its own alpha DD is replaced: 0.5 * 255 rounds to
    // 128, which is 80 in hex.
    expect(hexWithAlpha('#abcd', 0.5)).toBe('#AABBCC80')
    expect(hexAlpha('#00000033')).toBe(0.2)
  })
})

describe('contrast', () => {
  it('is measured on what is seen', () => {
    expect(getColorContrast('#000', '#fff')).toBe(21)
    // Half-transparent white over black is mixed to grey 128 before measuring, hence about 5.3
    // rather than 21.
    expect(getColorContrast('rgb(255 255 255 / 50%)', '#000')).toBeCloseTo(5.28, 1)
    // A transparent background shows the backing, so this compares black with black.
    expect(getColorContrast('#000', 'transparent', '#000')).toBe(1)
    expect(() => getColorContrast('nothing', '#fff')).toThrow('Cannot measure')
  })

  it('chooses the text and the colour that stand out', () => {
    expect(readableFillText('#ffee00', '#fff')).toBe('oklch(0 0 0)')
    expect(readableFillText('#222244', '#fff')).toBe('oklch(1 0 0)')
    // The last two candidates tie, and the earlier one is returned in its own spelling.
    expect(pickMostContrastingColor('#000', ['#111', '#eee', '#EEEEEE'])).toBe('#eee')
    expect(pickMostContrastingColor('nothing', ['#111', '#eee'])).toBe('#111')
  })
})

describe('readable accents', () => {
  it('leaves a readable one exactly as it was written', () => {
    expect(readableThemeColor('OKLCH(0.3 0.1 20)', '#fff')).toBe('OKLCH(0.3 0.1 20)')
  })

  it.each([
    ['a pale one on white', 'oklch(0.85 0.1 150)', '#ffffff'],
    ['a deep one on black', 'oklch(0.2 0.1 290)', '#000000'],
    ['a translucent one', 'oklch(0.3 0.1 20 / 0.9)', '#ffffff'],
  ])('moves %s just far enough', (_, accent, surface) => {
    const readable = readableThemeColor(accent, surface)
    expect(getColorContrast(readable, surface)).toBeGreaterThanOrEqual(4.5)
    expect(parseOklch(readable)?.alpha).toBe(1)
    // The hue may drift slightly because the result is rounded to 8-bit channels and converted
    // back.
    expect(
      Math.abs(parseOklch(readable)!.channels[2] - parseOklch(accent)!.channels[2]),
    ).toBeLessThan(3)
  })

  it('says so when nothing can be read there', () => {
    // Even black and white stay below 8 on this mid grey, so the search runs out of lightness
    // steps.
    expect(() => readableThemeColor('#f00', '#777', 8)).toThrow('do not admit')
    expect(() => readableThemeColor('nothing', '#777')).toThrow('Cannot adapt')
  })
})
