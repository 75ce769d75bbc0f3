// @vitest-environment happy-dom
import { render, waitFor } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { renderIconByName } from './icon'
import { renderIconMarkup } from './icon-markup'
import { iconLabel } from './icon-names'

/** Groups of icons are loaded, which a busy machine does not do within the usual second. */
const loading = { timeout: 30_000 }

/**
 * The empty `svg` is there at once to keep the icon's place, so waiting for it alone would prove
 * nothing. Only a child inside it shows that the group has loaded.
 */
const drawn = async (name: unknown, options = {}) => {
  const { container } = render(renderIconByName(name, options))
  await waitFor(() => expect(container.querySelector('svg > *')).not.toBeNull(), loading)
  return container.querySelector('svg')!
}

describe('icons', () => {
  // The last two sets are filled, not drawn with lines, so they get no stroke width. The spaces
  // around the first name are trimmed before the lookup.
  it.each([
    [' BookOpenText ', '0 0 24 24', '2'],
    ['AppleCore', '0 0 24 24', '2'],
    ['CubeIcon', '0 0 24 24', '1.5'],
    ['PhAcornIcon', '0 0 256 256', null],
    ['GameIcon:lorc/crossed-swords', '0 0 512 512', null],
  ])('draws %s as its set does', async (name, viewBox, strokeWidth) => {
    const icon = await drawn(name)
    expect(icon.getAttribute('viewBox')).toBe(viewBox)
    expect(icon.getAttribute('stroke-width')).toBe(strokeWidth)
  })

  it('draws nothing where there is no icon', async () => {
    for (const name of ['', '   ', 7, null]) expect(renderIconByName(name)).toBeNull()
    const { container } = render(renderIconByName('NoSuchIcon'))
    // An unknown name also starts as an empty `svg`; it goes away only once its group has loaded
    // without it.
    await waitFor(() => expect(container.innerHTML).toBe(''), loading)
    expect(await renderIconMarkup('GameIcon:lorc/no-such-icon')).toBeNull()
  })

  it('becomes text that is safe in any document', async () => {
    const markup = await renderIconMarkup('GameIcon:lorc/crossed-swords', {
      color: 'a"&<',
      size: 32,
    })
    // The escaped colour stands where the drawing said `currentColor`.
    expect(markup).toMatch(
      /^<svg xmlns="http:\/\/www\.w3\.org\/2000\/svg" viewBox="0 0 512 512" width="32" height="32" focusable="false" aria-hidden="true"><path fill="a&quot;&amp;&lt;" d="[^"]+"\/><\/svg>$/,
    )
    // With neither `color` nor `style.color` given, the stroke of the style becomes the colour.
    expect(await renderIconMarkup('CubeIcon', { style: { stroke: 'red' } })).toContain(
      'stroke="red"',
    )
  })

  // A space goes between letter and digit, so "d10" becomes "D 10".
  it.each([
    ['BookOpenText', 'Book Open Text'],
    ['PhBookOpenIcon', 'Ph Book Open Icon'],
    ['GameIcon:lorc/crossed-swords', 'Crossed Swords'],
    ['GameIcon:skoll/d10', 'D 10'],
    [undefined, ''],
  ])('names %s', (name, label) => expect(iconLabel(name)).toBe(label))
})
