import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'

const require = createRequire(import.meta.url)
const importFile = path => import(pathToFileURL(path).href)

const capitalized = text => text[0].toUpperCase() + text.slice(1)
const escaped = value => String(value).replaceAll('&', '&amp;').replaceAll('"', '&quot;')
const hyphenated = name => name.replaceAll(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)

const toMarkup = nodes =>
  nodes
    .map(([tag, { key: _, ...attributes }]) => {
      const text = Object.entries(attributes)
        .map(([name, value]) => ` ${hyphenated(name)}="${escaped(value)}"`)
        .join('')
      return `<${tag}${text}/>`
    })
    .join('')

/** Drawn with lines. Its named exports have second names, which other sets need for icons of their own. */
async function outlineIcons() {
  const folder = join(dirname(require.resolve('lucide-react')), '../esm')
  const { icons } = await importFile(join(folder, 'lucide-react.mjs'))
  const drawings = new Map()
  for (const file of readdirSync(join(folder, 'icons'))) {
    if (!file.endsWith('.mjs')) continue
    const { __iconData, default: component } = await importFile(join(folder, 'icons', file))
    if (__iconData) drawings.set(component, toMarkup(__iconData.node))
  }
  return Object.entries(icons)
    .filter(([name, component]) => /^[A-Z]/.test(name) && drawings.has(component))
    .map(([name, component]) => [name, `o${drawings.get(component)}`])
}

async function outlineLabIcons() {
  const lab = await importFile(
    join(dirname(require.resolve('@lucide/lab')), '../esm/lucide-lab.js'),
  )
  return Object.entries(lab).map(([name, nodes]) => [capitalized(name), `o${toMarkup(nodes)}`])
}

/** Drawn with lines, too, but each line says more about itself. */
async function interfaceIcons() {
  const index = require.resolve('@hugeicons/core-free-icons').replace('/cjs/', '/esm/')
  const icons = await importFile(index)
  return Object.entries(icons)
    .filter(([name, nodes]) => name.endsWith('Icon') && Array.isArray(nodes))
    .map(([name, nodes]) => [name, `i${toMarkup(nodes.map(withoutDefaults))}`])
}

/** The picture as a whole has these strokes; a shape without one has to say so. */
function withoutDefaults([tag, { stroke = 'none', strokeWidth, ...attributes }]) {
  return [
    tag,
    {
      ...attributes,
      ...(stroke !== 'currentColor' && { stroke }),
      ...(strokeWidth && strokeWidth !== '1.5' && { strokeWidth }),
    },
  ]
}

async function weightedIcons() {
  const folder = join(dirname(require.resolve('@phosphor-icons/react')), 'defs')
  const { renderToStaticMarkup } = await import('react-dom/server')
  const names = readdirSync(folder).filter(file => file.endsWith('.es.js'))
  return Promise.all(
    names.map(async file => {
      const { default: weights } = await importFile(join(folder, file))
      return [
        `Ph${file.slice(0, -'.es.js'.length)}Icon`,
        `w${renderToStaticMarkup(weights.get('regular'))}`,
      ]
    }),
  )
}

/** One path each, in one colour. */
function gameIcons() {
  const { icons } = JSON.parse(
    readFileSync(require.resolve('@iconify-json/game-icons/icons.json'), 'utf8'),
  )
  return Object.entries(icons).map(([slug, { body }]) => [
    `GameIcon:${slug}`,
    `g${/ d="([^"]*)"/.exec(body)[1]}`,
  ])
}

/**
 * Every icon by the name under which it is stored, as one text: a letter for the way it is drawn, and
 * the drawing. Where sets share a name, the order here says whose icon it is.
 */
export async function collectIcons() {
  const game = gameIcons()
  const lab = await outlineLabIcons()
  const outline = await outlineIcons()
  const weighted = await weightedIcons()
  const interfaceSet = await interfaceIcons()
  const drawings = {}
  for (const [name, drawing] of [...game, ...lab, ...outline, ...interfaceSet, ...weighted]) {
    drawings[name] ??= drawing
  }
  const namesOf = icons => icons.map(([name]) => name)
  const pickable = [...outline, ...lab, ...weighted, ...game]
  return {
    drawings,
    pickable: [...new Set(namesOf(pickable))],
    marks: interfaceFileNames(),
  }
}

/** The interface icons without the second names that many of them have. */
function interfaceFileNames() {
  const folder = dirname(require.resolve('@hugeicons/core-free-icons')).replace('/cjs', '/esm')
  return readdirSync(folder)
    .filter(file => file.endsWith('Icon.js'))
    .map(file => file.slice(0, -'.js'.length))
}
