/*
 * Checks which words `textsInMarkup` reports from small pieces of markup, and that it passes over
 * class names, styles, key names and the arguments of calls.
 */
import { expect, it } from 'vitest'
import { textsInMarkup } from './untranslated.mjs'

it.each([
  ['<p>No moons yet</p>', ['No moons yet']],
  ['<p>{isOpen ? "Close" : t("common.open")}</p>', ['Close']],
  [`<Field clearLabel={label ?? \`Remove \${name}\`} />`, ['Remove']],
  ['({ label = "Open list" }) => <Field label={label} />', ['Open list']],
  ['<>{count > 0 && "Some"}</>', ['Some']],
  ['<p className="truncate">{t("common.open")} <kbd>Ctrl+F10</kbd> 3 px</p>', []],
  [`<style>{\`\${marks} { cursor: pointer }\`}</style>`, []],
])('%s', (markup, texts) => {
  // The assignment turns each piece into a complete statement.
  expect(textsInMarkup(`const part = ${markup}`)).toEqual(texts)
})
