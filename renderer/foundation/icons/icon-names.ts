import { capitalized } from '@shared/utils/capitalized'

const gamePrefix = 'GameIcon:'

/** Game icons are stored with the folder of their maker. New ones all get this one. */
const GAME_ICON_FOLDER = 'collection'

export type GameIconDefinition = {
  readonly id: string
  readonly author: string
  readonly slug: string
  readonly label: string
  readonly tags: readonly string[]
}

/** What the name of a game icon says; nothing for other icons. */
export function getGameIconDefinition(name: string): GameIconDefinition | undefined {
  const [, author, slug] = /^GameIcon:([^/]+)\/(.+)$/.exec(name.trim()) ?? []
  if (!author || !slug) return undefined
  const tags = [author, ...slug.split('-'), ...author.split('-')].filter(Boolean)
  return { id: name.trim(), author, slug, label: readableSlug(slug), tags: [...new Set(tags)] }
}

/** "crossed-swords" as "Crossed Swords", "d10" as "D 10". */
function readableSlug(slug: string): string {
  return slug
    .replaceAll(/[-_]+/g, ' ')
    .replaceAll(/(\d)(?=[a-z])|([a-z])(?=\d)/gi, '$& ')
    .replaceAll(/\s+/g, ' ')
    .trim()
    .replaceAll(/\b[a-z]/g, letter => letter.toUpperCase())
}

/** The name by which a drawing is looked up: the maker's folder plays no part in it. */
export function drawingName(name: string): string {
  const slug = getGameIconDefinition(name)?.slug
  return slug ? gamePrefix + slug : name.trim()
}

/** The name under which an icon is stored when it is picked. */
export function storedIconName(drawing: string): string {
  return drawing.startsWith(gamePrefix)
    ? `${gamePrefix}${GAME_ICON_FOLDER}/${drawing.slice(gamePrefix.length)}`
    : drawing
}

/** An icon's name for people: "BookOpenText" as "Book Open Text". */
export function iconLabel(name: unknown): string {
  if (typeof name !== 'string' || name === '') return ''
  const game = getGameIconDefinition(name)
  if (game) return game.label
  if (name.startsWith('Ph') && name.length > 2) return `Ph ${iconLabel(name.slice(2))}`
  const words = name.replaceAll(/[A-Z]/g, ' $&').replaceAll('-', ' ').replaceAll(/\s+/g, ' ').trim()
  return capitalized(words)
}
