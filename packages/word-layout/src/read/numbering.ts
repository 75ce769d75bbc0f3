/*
 * Reads list definitions into levels by `w:numId` and counts paragraphs in them. Each instance
 * points to an abstract definition, perhaps by way of a list style, and may override levels or
 * starts. Lists that end at the same abstract definition share one counter, so they continue each
 * other's numbers. The counters live outside the definitions and change with each counted
 * paragraph.
 */
import type { LegacyNumber, Reason } from '../model'
import {
  child,
  childrenNamed,
  childValue,
  integer,
  type MaybeElement,
  onOff,
  toBoolean,
  toNumber,
  twips,
  type XmlElement,
} from '../package/xml'
import { remember } from '../utils'
import { type Layer, readLayer } from './properties'
import type { StyleSheet } from './styles'

/**
 * A level is also a layer of formatting, which is merged with those of the paragraph's styles.
 */
export type ListLevel = Layer &
  Readonly<{
    format: string
    /**
     * Text with placeholders such as `%1.`, numbered from 1 while level indexes start at 0.
     */
    text: string
    suffix: string
    start: number
    alignment?: 'center' | 'right'
    /**
     * With 0 the level never restarts. With 1, level 2 restarts after a paragraph at level 0 but
     * not after one at level 1.
     */
    restart?: number
    legal?: boolean
    legacy?: LegacyNumber
    style?: string
    unsupported?: Reason
  }>

type Levels = ReadonlyMap<number, ListLevel>

export type ListDefinition = Readonly<{
  levels: Levels
  /** The abstract definition whose counters the list shares. */
  definition: string
  /**
   * Starts that the instance sets itself, each used the first time this list counts at that level.
   */
  starts: ReadonlyMap<number, number>
  unsupported?: Reason
}>

type Numbers = readonly (number | undefined)[]
/**
 * Keyed by abstract definition. `started` holds list id and level together, so that each list
 * sharing the numbers can apply its own start once.
 */
export type ListCounters = Map<string, { numbers: Numbers; readonly started: Set<string> }>

export const DEEPEST_LIST_LEVEL = 8

/**
 * Left is listed as undefined so that `has` can tell a known alignment from an unknown one.
 */
const ALIGNMENTS = new Map<string, ListLevel['alignment']>([
  ['left', undefined],
  ['start', undefined],
  ['both', undefined],
  ['center', 'center'],
  ['right', 'right'],
  ['end', 'right'],
])

function readListLevel(element: XmlElement, styles: StyleSheet): ListLevel {
  const justification = childValue(element, 'w:lvlJc') ?? 'left'
  const alignment = ALIGNMENTS.get(justification)
  const suffix = childValue(element, 'w:suff') ?? 'tab'
  const legacy = readLegacy(child(element, 'w:legacy'))
  return {
    ...readLayer(child(element, 'w:pPr'), child(element, 'w:rPr'), styles.themeFonts),
    format: childValue(element, 'w:numFmt') ?? 'decimal',
    text: childValue(element, 'w:lvlText') ?? '',
    start: toNumber(childValue(element, 'w:start')) ?? 0,
    restart: toNumber(childValue(element, 'w:lvlRestart')),
    legal: onOff(element, 'w:isLgl'),
    style: childValue(element, 'w:pStyle'),
    suffix,
    alignment,
    legacy,
    unsupported: !ALIGNMENTS.has(justification)
      ? 'a list number aligned in a way not yet followed'
      : legacy && (suffix !== 'tab' || alignment)
        ? 'a list numbered as Word 6 numbered lists with a space or nothing after its number, or not aligned to the left'
        : undefined,
  }
}

function readLegacy(element: MaybeElement): LegacyNumber | undefined {
  // An element without the attribute counts as on; only an explicit false turns it off.
  if (!element || toBoolean(element.attributes['w:legacy']) === false) return undefined
  return {
    space: twips(element, 'w:legacySpace') ?? 0,
    indent: twips(element, 'w:legacyIndent') ?? 0,
  }
}

/**
 * When two elements carry the same id, the later one wins.
 */
const byAttribute = (elements: readonly XmlElement[], name: string) =>
  new Map(elements.map(element => [element.attributes[name] ?? '', element]))

/** The lists of a document, by `w:numId`. */
export function readNumbering(root: MaybeElement, styles: StyleSheet): Map<string, ListDefinition> {
  const abstracts = byAttribute(childrenNamed(root, 'w:abstractNum'), 'w:abstractNumId')
  const instances = byAttribute(childrenNamed(root, 'w:num'), 'w:numId')
  const abstractOf = (instance: MaybeElement) =>
    abstracts.get(childValue(instance, 'w:abstractNumId') ?? '')

  // Goes from the link to the list style, to that style's instance and on to its abstract
  // definition. Only one link is followed; if the source is itself a link, the original abstract
  // is kept with a reason.
  function followStyleLink(abstract: XmlElement): { source: XmlElement; unsupported?: Reason } {
    const link = childValue(abstract, 'w:numStyleLink')
    if (link === undefined) return { source: abstract }
    const style = styles.byId.get(link)
    const instance =
      style?.type === 'numbering' ? instances.get(style.numberingId ?? '') : undefined
    const source = instance && abstractOf(instance)
    if (!source || child(source, 'w:numStyleLink')) {
      return { source: abstract, unsupported: "a list defined by a list style that isn't found" }
    }
    // Overrides on the style's own instance would be lost by returning its abstract definition,
    // hence the reason.
    if (!child(instance, 'w:lvlOverride')) return { source }
    return {
      source: abstract,
      unsupported: 'a list defined by a list style whose own list gives levels of its own',
    }
  }

  const sharedLevels = new Map<XmlElement, Levels>()
  const lists = new Map<string, ListDefinition>()
  for (const [id, instance] of instances) {
    const abstract = abstractOf(instance)
    if (!abstract) continue
    const { source, unsupported } = followStyleLink(abstract)
    // The levels are read once for each abstract definition and shared by its instances.
    const shared = remember(sharedLevels, source, () => readLevels(source, styles))
    // Taking the id from the source makes a list that follows a style link share counters with the
    // lists that use the definition directly.
    const definition = source.attributes['w:abstractNumId'] ?? ''
    lists.set(id, { ...applyOverrides(shared, instance, styles), definition, unsupported })
  }
  return lists
}

const readLevels = (abstract: XmlElement, styles: StyleSheet): Levels =>
  new Map(
    childrenNamed(abstract, 'w:lvl').map(level => [
      integer(level, 'w:ilvl') ?? 0,
      readListLevel(level, styles),
    ]),
  )

function applyOverrides(shared: Levels, instance: XmlElement, styles: StyleSheet) {
  // The copy is needed because the shared levels serve other lists too.
  const levels = new Map(shared)
  const starts = new Map<number, number>()
  for (const override of childrenNamed(instance, 'w:lvlOverride')) {
    const index = integer(override, 'w:ilvl')
    if (index === undefined) continue
    const level = child(override, 'w:lvl')
    if (level) levels.set(index, readListLevel(level, styles))
    // An explicit start override wins over the start of a replaced level. Either one restarts the
    // count when the list first reaches that level.
    const start = toNumber(childValue(override, 'w:startOverride') ?? childValue(level, 'w:start'))
    if (start !== undefined) starts.set(index, start)
  }
  return { levels, starts }
}

/** Counts one paragraph at a level, and returns the numbers of all levels. */
export function nextListNumbers(
  counters: ListCounters,
  id: string,
  list: ListDefinition,
  level: number,
): Numbers {
  const counter = remember(counters, list.definition, () => ({
    numbers: [] as Numbers,
    started: new Set<string>(),
  }))
  // The override counts once for each list and level; after that the shared number simply goes on.
  const key = `${id} ${level}`
  const override = counter.started.has(key) ? undefined : list.starts.get(level)
  if (override !== undefined) counter.started.add(key)
  const before = counter.numbers
  // Levels above keep their numbers, the level itself advances and deeper ones are cleared unless
  // their restart rule spares them. From 2, 3, 1 a paragraph at level 1 gives 2, 4 and undefined,
  // so the next at level 2 begins at its start again. A new array is made each time, so numbers
  // returned earlier don't change.
  counter.numbers = Array.from({ length: Math.max(before.length, level + 1) }, (_, index) => {
    const current = before[index]
    const { start = 0, restart } = list.levels.get(index) ?? {}
    if (index < level) return current
    if (index === level) return override ?? (current === undefined ? start : current + 1)
    return restart !== undefined && restart <= level ? current : undefined
  })
  return counter.numbers
}
