// @vitest-environment happy-dom
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { isKeyboardShortcut } from './is-keyboard-shortcut'
import { MarkdownContent } from './markdown-content'

const imageComponents = new Map([
  ['/documentation-assets/a.webp', (alt: string) => <b key="">{alt}</b>],
])

// In the link row, the three refused addresses leave just their words, while "/docs" moves to
// `data-href`.
it.each([
  ['<script>x</script>', '&lt;script&gt;x&lt;/script&gt;'],
  ['Ebb &amp; flow', '<p>Ebb &amp; flow</p>'],
  [
    '[a](javascript:x) [b](//host) [c](</\t/host>) [d](/docs)',
    '<p>a b c <a role="link" tabindex="0" data-link="true" data-href="/docs">d</a></p>',
  ],
  ['![a](https://host/a.png) ![b](/documentation-assets/x/../../b.png)', '<p>a b</p>'],
  ['![alone](/documentation-assets/a.webp)', '<b>alone</b>'],
  ['3. third', '<ol start="3"><li>third</li></ol>'],
])('renders %j', (content, html) => {
  const markup = renderToStaticMarkup(
    <MarkdownContent content={content} imageComponents={imageComponents} />,
  )
  // Classes are stripped first, so the expected markup covers structure and addresses but not
  // styling.
  expect(markup.replace(/ class="[^"]*"/g, '')).toBe(html)
})

it('tells shortcuts from code', () => {
  const spans = [
    'Ctrl/Cmd+Shift+S',
    'ctrl + 1–9',
    'Escape',
    '@',
    '⌘K',
    '/heading',
    'K',
    'Ctrl+Shift',
    '⌘+K',
  ]
  // The last four fail: "/heading" goes on after the slash, "K" has no modifier, "Ctrl+Shift" ends
  // in a modifier, and symbol chords take no plus.
  expect(spans.filter(isKeyboardShortcut)).toEqual(spans.slice(0, 5))
})
