import type { ConceptLinkMatch } from '@pages/foundation/data/mentions/concept-link-lookup'
import { type HintOf, nameWithHint } from '@pages/foundation/data/mentions/namesakes'
import { buildEntityHref } from '@shared/content/entity-href'
import { writtenCapital } from '@shared/content/entity-mentions'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { Editor } from '@tiptap/core'
import type { Mark, ResolvedPos, Schema } from '@tiptap/pm/model'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { menuAction } from '../toolbar/menu-action'
import { markAddedSpace, needsSpace, textBefore } from './added-space'

export type MentionChoice = DocumentOwner & {
  readonly label: string
  /** Shows this alias instead of the name. */
  readonly aliasId?: number | null
  /** Whether the writer typed a capital first letter, if that differs from the name. */
  readonly isCapitalized?: boolean | null
}

export const choiceOfMatch = (
  match: Pick<ConceptLinkMatch, 'conceptId' | 'aliasId' | 'value' | 'matchKind'>,
  written: string,
): MentionChoice => ({
  type: 'concept',
  id: match.conceptId,
  aliasId: match.aliasId,
  label: match.matchKind === 'exact' ? written : match.value,
  isCapitalized: writtenCapital(written, match.value),
})

/** The name that was found, and whose it is where others have it, too. */
export const nameOfMatch = (
  { value, source, conceptId, conceptName }: ConceptLinkMatch,
  hintOf: HintOf | undefined,
) =>
  nameWithHint(
    source === 'alias' ? nameWithHint(value, conceptName) : value,
    hintOf?.('concept', conceptId),
  )

export function createMention(schema: Schema, choice: MentionChoice, marks: readonly Mark[]) {
  const { type, id, label, aliasId = null } = choice
  const attributes = {
    entityType: type,
    entityId: id,
    href: buildEntityHref(type, id),
    labelSnapshot: label,
    displayMode: aliasId === null ? 'canonical' : 'alias',
    aliasId,
    isCapitalized: choice.isCapitalized ?? null,
  }
  return schema.nodes.entityMention!.create(attributes, null, marks)
}

/** False in the title, in code, and in a summary, which may hold text only. */
export const canHoldMention = ({ parent }: ResolvedPos) =>
  parent.isTextblock &&
  parent.type.name !== 'entityHeading' &&
  parent.type.contentMatch.matchType(parent.type.schema.nodes.entityMention!) !== null

/** After a full stop, and with a paragraph or a speech. “Where?” may go on, as in “Where?” the Stranger asked. */
const SENTENCE_START = /(?:^|[!?]\s|[^.]\.\p{P}?\s)[\p{P}\s]*$|["„\p{Pi}]$/u

export const beginsSentence = (place: ResolvedPos) => SENTENCE_START.test(textBefore(place))

export const isLinkOrCode = ({ type }: Mark) => type.name === 'link' || type.name === 'code'

/** Replaces what was just typed by a mention. Typing goes on in the same formatting. */
export function insertEntityMention(
  editor: Editor,
  { from, to }: DocumentRange,
  choice: MentionChoice,
  { withSpace = false } = {},
): void {
  const { schema, storedMarks, doc } = editor.state
  const $to = doc.resolve(to)
  const marks = storedMarks ?? $to.marks()
  const mention = createMention(schema, choice, marks)
  const addsSpace = withSpace && needsSpace(choice.label, $to)
  const content = addsSpace ? [mention, schema.text(' ', marks)] : mention
  menuAction(editor)
    .command(({ tr }) => {
      // marked as an input rule, which forward-only mode allows
      tr.replaceWith(from, to, content).setMeta('inputRule', true)
      if (addsSpace) markAddedSpace(tr)
      return Boolean(tr.ensureMarks(marks))
    })
    .run()
  editor.view.focus()
}
