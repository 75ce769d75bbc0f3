import { drawingName } from './icon-names'

export type IconSet = 'outline' | 'interface' | 'weighted' | 'game'

/** The inside of an icon's SVG element, and the set that says how it is drawn. */
export type IconDrawing = { readonly set: IconSet; readonly body: string }

const setLetters: Readonly<Record<string, IconSet>> = {
  o: 'outline',
  i: 'interface',
  w: 'weighted',
  g: 'game',
}

type Groups = typeof import('virtual:icons/groups')

let groups: Groups | undefined
const loaded = new Map<number, Readonly<Record<string, string>>>()

function toDrawing(text: string): IconDrawing {
  const set = setLetters[text.charAt(0)]!
  const body = text.slice(1)
  return { set, body: set === 'game' ? `<path fill="currentColor" d="${body}"/>` : body }
}

/** The group that holds a name if any does: the last that begins no later. */
function groupOf({ firstNames }: Groups, name: string): number {
  let from = 0
  let until = firstNames.length
  while (until - from > 1) {
    const middle = (from + until) >> 1
    if (firstNames[middle]! <= name) from = middle
    else until = middle
  }
  return from
}

/** The drawing of a name, null when no set has it, and nothing while it has not been loaded. */
export function knownDrawing(name: string): IconDrawing | null | undefined {
  const key = drawingName(name)
  const group = groups && loaded.get(groupOf(groups, key))
  if (!group) return undefined
  return Object.hasOwn(group, key) ? toDrawing(group[key]!) : null
}

/** Icons load in groups of a few dozen; loads the group of this name once. */
export async function loadDrawing(name: string): Promise<IconDrawing | null> {
  groups ??= await import('virtual:icons/groups')
  const index = groupOf(groups, drawingName(name))
  if (!loaded.has(index)) loaded.set(index, (await groups.loadGroup[index]!()).default)
  return knownDrawing(name) ?? null
}
