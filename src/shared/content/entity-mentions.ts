import { capitalized } from '../utils/capitalized'
import { buildEntityHref, type ParsedEntityHref, parseEntityHref } from './entity-href'
import {
  attributesOf,
  childrenOf,
  type DocumentKind,
  isLooseNode,
  type LooseNode,
  type RichContentAttributes,
} from './rich-content'

/** The names of today: a mention stores the one of the day when it was made. */
export type LiveMentionLabels = {
  readonly canonical?: string | null
  readonly alias?: string | null
}

/** The names of a project's concepts, segments and aliases, by id. */
export type CurrentNames = Readonly<
  Record<DocumentKind | 'alias', { readonly [id: number]: string | undefined }>
>

/**
 * What the mentions in a text read: names of today, or those that the text stores, which are of the day when they were
 * written. Whatever makes words of a text asks for this, so that nobody shows an old name unawares.
 */
export type MentionNames = CurrentNames | 'asWritten'

export const DOCUMENT_FALLBACK_TITLE = {
  segment: 'Untitled Segment',
  concept: 'Untitled Concept',
} as const satisfies Record<DocumentKind, string>

export function isPlainEntityLinkMark(marks: readonly unknown[]): boolean {
  return marks.length > 0 && marks.every(isLinkMark)
}

export function getEntityMentionLabel(
  attributes: RichContentAttributes | null | undefined,
  live: LiveMentionLabels = {},
): string {
  const candidates = [
    attributes?.displayMode === 'alias' ? live.alias : null,
    live.canonical,
    attributes?.labelSnapshot,
    attributes?.label,
  ]
  const label = candidates.find(candidate => typeof candidate === 'string' && /\S/.test(candidate))
  if (typeof label === 'string') return nameInSentence(label, attributes?.isCapitalized)
  return DOCUMENT_FALLBACK_TITLE[attributes?.entityType === 'segment' ? 'segment' : 'concept']
}

/** Articles with which names begin, as in The Heron, Der Alte or L’Étoile. */
const ARTICLES = 'The Der Die Das De Het Den Det Le La Les El Los Las Il Lo Gli I O A Os As Ο Η'
/** Titles and forms of address, as in Don Quijote. English and German ones keep their capital. */
const TITLES = [
  'Monsieur Madame Mademoiselle Docteur Capitaine Commissaire Inspecteur Père Mère Frère Sœur Oncle',
  'Roi Reine Duc Duchesse Comte Comtesse Abbé Inspectrice Juge Maître Sergent Professeur Princesse',
  'Général Adjudant Baronne Vicomte Barón Hermana Generale Ingegnere Barão Frei Irmã',
  'Don Doña Señor Señora Señorita Capitán Comisario Inspectora Tío Tía Padre Abuelo Abuela',
  'Coronel Teniente Sargento Profesor Profesora Doctora Fray Sor Marqués Marquesa Príncipe',
  'Signor Signora Dottor Dottoressa Capitano Commissario Ispettore Avvocato Maresciallo Zio Zia',
  'Suor Professore Colonnello Tenente Barone Marchese Principe Nonno Nonna Dona Delegado',
  'Senhor Senhora Doutor Capitão Tio Tia Duque Duquesa Conde Condesa Re Conte Contessa',
  'Pan Pani Kapitan Ksiądz Wujek Ciotka Król Królowa Paní Slečna Kapitán Komisař Teta Strýc',
  'Komisarz Hrabia Książę Babcia Dziadek Ojciec Siostra Generał Pułkownik Porucznik Ciocia',
  'Fru Fröken Frøken Farbror Morbror Moster Faster Kapten Kaptajn Kaptein Kommissarie Kommissær',
  'Meneer Mevrouw Juffrouw Kapitein Commissaris Oom Dokter Dominee Domnul Doamna Gospodin Gospođa Herra Rouva',
  'Κύριος Κυρία Αστυνόμος Καπετάν Θείος Θεία',
  'Господин Госпожа Капитан Доктор Граф Графиня Князь Княгиня Княжна Дядя Тётя Пан Пані',
  'Тетя Бабушка Дед Отец Майор Лейтенант Инспектор Следователь',
  'Царь Король Королева Принц Принцесса Барон Генерал Полковник Профессор',
].join(' ')
const oneOf = (words: string) => `(?:${words.replaceAll(' ', '|')})(?=\\s)`
const TITLE = new RegExp(`^${oneOf(TITLES)}`)
const SMALL_IN_SENTENCE = new RegExp(`^(?:${oneOf(`${ARTICLES} ${TITLES}`)}|L(?=['’]))`)

/** A name with a capital at the start of a sentence, or with the small word that it begins with inside one. */
export function nameInSentence(name: string, isCapitalized: unknown): string {
  if (isCapitalized === false) return name.replace(SMALL_IN_SENTENCE, word => word.toLowerCase())
  return isCapitalized ? capitalized(name) : name
}

/** The forms in which a text shows a name. Other capitals are other words: "will" is not Will. */
export const formsInSentence = (name: string) => [
  name,
  nameInSentence(name, true),
  nameInSentence(name, false),
]

/** `isCapitalized` of a mention whose name was written with these words; null where they begin like the name. */
export function writtenCapital(words: string, name: string, language: string): boolean | null {
  const [first] = words
  // whoever writes "los angeles" leaves the capitals to the name; "le capitaine" has none, nor have most titles
  const isMeant =
    /^(?:the|der|die|das)\b|\p{Lu}/u.test(words) ||
    !/\p{Lu}/u.test(name.slice(1)) ||
    (TITLE.test(name) && !/^(?:en|de)/.test(language))
  if (first === name[0] || !isMeant) return null
  return [true, false].find(isCapital => nameInSentence(name, isCapital)[0] === first) ?? null
}

export function currentMentionLabel(
  attributes: RichContentAttributes | undefined,
  names: MentionNames,
): string {
  if (names === 'asWritten') return getEntityMentionLabel(attributes)
  const { entityType, entityId, aliasId } = attributes ?? {}
  return getEntityMentionLabel(attributes, {
    canonical: names[entityType === 'segment' ? 'segment' : 'concept'][Number(entityId)],
    alias: names.alias[Number(aliasId)],
  })
}

/** The attributes of every mention, in the document's order and as often as it mentions. */
export function mentionsIn(node: unknown): RichContentAttributes[] {
  const mentions: RichContentAttributes[] = []
  const addFrom = (each: unknown) => {
    if (!isLooseNode(each)) return
    if (each.type === 'entityMention') mentions.push(attributesOf(each))
    else childrenOf(each).forEach(addFrom)
  }
  addFrom(node)
  return mentions
}

/** The document with other labels on its mentions, for what shows stored labels only. */
export function relabelMentions<Value>(
  node: Value,
  labelOf: (attributes: RichContentAttributes) => string,
): Value {
  if (!isLooseNode(node)) return node
  if (node.type === 'entityMention') {
    const attrs = attributesOf(node)
    return { ...node, attrs: { ...attrs, labelSnapshot: labelOf(attrs) } }
  }
  return Array.isArray(node.content)
    ? { ...node, content: node.content.map(child => relabelMentions(child, labelOf)) }
    : node
}

/**
 * Gives every mention its canonical target, and turns plain links to an entity into mentions. Blocks
 * without either stay the same objects.
 */
export function normalizeEntityMentions(value: unknown): unknown {
  if (!isLooseNode(value)) return value
  if (value.type === 'entityMention') return normalizeMention(value)
  // a summary may hold text only: its links stay links
  if (!Array.isArray(value.content) || value.type === 'detailsSummary') return value
  const children: readonly unknown[] = value.content
  const content = children.map(
    child => mentionFromLinkedText(child) ?? normalizeEntityMentions(child),
  )
  const isSame = content.every((child, at) => child === children[at])
  return isSame ? value : { ...value, content: content.flat() }
}

/** The stored type and id win over the target: it may be stale. */
function normalizeMention(node: LooseNode): LooseNode {
  const attributes = attributesOf(node)
  const target = typeof attributes.href === 'string' ? parseEntityHref(attributes.href) : null
  const entityType = isDocumentKind(attributes.entityType)
    ? attributes.entityType
    : target?.entityType
  const entityId = typeof attributes.entityId === 'number' ? attributes.entityId : target?.entityId
  if (!entityType || !entityId) return node
  return {
    ...node,
    attrs: {
      ...attributes,
      entityType,
      entityId,
      href: buildEntityHref(entityType, entityId),
      labelSnapshot: firstText(attributes.labelSnapshot, attributes.label),
      displayMode: attributes.displayMode === 'alias' ? 'alias' : 'canonical',
      aliasId: typeof attributes.aliasId === 'number' ? attributes.aliasId : null,
    },
  }
}

/** The mention, between the spaces that were linked along with the name. */
function mentionFromLinkedText(node: unknown): LooseNode[] | null {
  if (!isLooseNode(node) || node.type !== 'text' || typeof node.text !== 'string') return null
  const target = Array.isArray(node.marks) ? plainEntityLinkTarget(node.marks) : null
  const name = node.text.trim()
  if (!target || !name || isOwnWording(name, target.title)) return null
  const mention = {
    type: 'entityMention',
    attrs: {
      entityType: target.entityType,
      entityId: target.entityId,
      href: target.href,
      labelSnapshot: name,
      displayMode: 'canonical',
      aliasId: null,
    },
  }
  const [before = '', after = ''] = node.text.split(name)
  return [...blank(before), mention, ...blank(after)]
}

const blank = (text: string): LooseNode[] => (text ? [{ type: 'text', text }] : [])

/**
 * The title of a link is the name of its entity. Other words than the name stay a link: a mention would
 * show the name in their place.
 */
function isOwnWording(text: string, title: unknown): boolean {
  return typeof title === 'string' && title.trim() !== '' && title.trim() !== text
}

type LinkTarget = ParsedEntityHref & { readonly title: unknown }

/** The entity that marked words stand for, when the marks are nothing but a link to it. */
export function plainEntityLinkTarget(marks: readonly unknown[]): LinkTarget | null {
  const link = marks.find(isLinkMark)
  if (!link || !isPlainEntityLinkMark(marks)) return null
  const { href, title } = attributesOf(link)
  const target = typeof href === 'string' ? parseEntityHref(href) : null
  return target && { ...target, title }
}

function isLinkMark(mark: unknown): mark is LooseNode {
  return isLooseNode(mark) && mark.type === 'link'
}

function isDocumentKind(value: unknown): value is DocumentKind {
  return value === 'concept' || value === 'segment'
}

function firstText(...values: readonly unknown[]): string {
  return values.find(value => typeof value === 'string') ?? ''
}
