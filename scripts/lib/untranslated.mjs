import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { parseSync, Visitor } from 'vite'
import { listSources } from './imports.mjs'
import { projectFolder } from './run.mjs'

/** Attributes and props whose words a writer reads or hears. */
const TEXT_ATTRIBUTE =
  /^(?:aria-(?:label|description|roledescription|valuetext)|alt|caption|description|placeholder|title|tooltip|\w*(?:[lL]abel|Description|Message|Placeholder|Text|Title))$/

/** Names of keys, units and letters that are drawn aren't words. */
const WORD = /(?!\b(?:Alt|Ctrl|Esc|Shift)\b)\b\p{L}{3}/u

/** A passage in which a theme is shown, and the names of licences. */
const KEPT_IN_ENGLISH = [
  'renderer/screens/settings/appearance/preview/preview-page.tsx',
  'renderer/screens/settings/licenses/licenses-settings.tsx',
]

/** One line for each text that stands in a page's markup or is a prop's default, where no language pack can reach it. */
export const findUntranslatedTexts = () =>
  listSources()
    .filter(
      file => /^renderer\/(?!showcase\/).*\.tsx$/.test(file) && !KEPT_IN_ENGLISH.includes(file),
    )
    .flatMap(file =>
      textsInMarkup(readFileSync(join(projectFolder, file), 'utf8')).map(
        text => `${file}: "${text}" belongs to packages/content/src/english`,
      ),
    )

export function textsInMarkup(source) {
  const found = []
  const read = node => found.push(...textsOf(node))
  new Visitor({
    JSXElement: ({ openingElement, children }) => {
      if (openingElement.name.name !== 'style') children.forEach(read)
    },
    JSXFragment: ({ children }) => children.forEach(read),
    JSXAttribute: ({ name, value }) => {
      if (TEXT_ATTRIBUTE.test(name.name)) read(value)
    },
    AssignmentPattern: ({ left, right }) => {
      if (TEXT_ATTRIBUTE.test(left.name)) read(right)
    },
  }).visit(parseSync('page.tsx', source).program)
  return found.map(text => text.trim().replace(/\s+/g, ' ')).filter(text => WORD.test(text))
}

/** The texts that an expression may become. What it hands to a function is no text yet. */
function textsOf(node) {
  switch (node?.type) {
    case 'JSXText':
      return [node.value]
    case 'Literal':
      return typeof node.value === 'string' ? [node.value] : []
    case 'TemplateLiteral':
      return node.quasis.map(({ value }) => value.cooked)
    case 'JSXExpressionContainer':
      return textsOf(node.expression)
    case 'ConditionalExpression':
      return [node.consequent, node.alternate].flatMap(textsOf)
    case 'LogicalExpression':
      return [node.left, node.right].flatMap(textsOf)
    default:
      return []
  }
}
