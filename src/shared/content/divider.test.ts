/*
 * Checks how stored divider attributes resolve to a line and mark, and which icon names and
 * colours are accepted.
 */
import { describe, expect, it } from 'vitest'
import { getDividerColor, getOrnamentMark, resolveDividerOrnament } from './divider'

describe('dividers', () => {
  // An unknown line such as 'zigzag' counts as absent, so the older style decides; a valid line
  // wins over that style, even when it resolves to null.
  it.each([
    [{}, null],
    [
      { dividerLine: 'none', dividerMark: 'DotIcon' },
      { line: 'none', mark: 'DotIcon' },
    ],
    [{ dividerMark: 'DotIcon' }, { line: 'straight', mark: 'DotIcon' }],
    [{ dividerLine: 'none' }, null],
    [{ dividerLine: 'double' }, { line: 'double', mark: null }],
    [
      { dividerLine: 'zigzag', dividerStyle: 'orbit' },
      { line: 'double', mark: 'DotIcon' },
    ],
    [{ dividerLine: 'straight', dividerStyle: 'diamond' }, null],
    [{ dividerStyle: 'toString' }, null],
  ])('%j resolves to %j', (attributes, ornament) => {
    expect(resolveDividerOrnament(attributes)).toEqual(ornament)
  })

  it('takes only what is safe inside an attribute', () => {
    // The longest name allowed: one capital, 62 characters and "Icon" make 67. One more character
    // is refused below.
    expect(getOrnamentMark(`A${'b'.repeat(62)}Icon`)).toHaveLength(67)
    for (const name of ['dotIcon', 'Dot', 'Dot-Icon', `A${'b'.repeat(63)}Icon`, 7]) {
      expect(getOrnamentMark(name)).toBeNull()
    }
    expect(getDividerColor(' #1af ')).toBe('#11AAFF')
    expect(getDividerColor('#11aaff80')).toBe('#11AAFF80')
    for (const color of ['red', '#12345', 'rgb(1, 2, 3)', null]) {
      expect(getDividerColor(color)).toBeNull()
    }
  })
})
