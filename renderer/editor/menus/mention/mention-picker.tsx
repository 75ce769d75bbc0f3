/*
 * Lists the concepts and segments that match the text typed after an "@", and replaces that text
 * by a mention once one is chosen. The trigger's session supplies the query, the search turns it
 * into rows, and MentionPanel handles the keys. A segment is inserted at once, whereas a concept
 * or the create row first leads to a second step. That step remembers the query it was chosen
 * with, which tells typing on from a changed search. Insertion reads the session's range at the
 * last moment, so it depends on the session still being open.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle, useSurface } from '@pages/foundation/concepts/concept-style'
import {
  type ConceptResult,
  collapseSpaces,
  isConceptResult,
  type MentionResult,
  useMentionSearch,
} from '@pages/foundation/data/mentions/mention-search'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Glyph } from '@pages/foundation/kit/glyph'
import { TypeForMore } from '@pages/foundation/kit/menus/type-for-more'
import { useTranslation } from '@pages/foundation/texts/translate'
import { writtenCapital } from '@shared/content/entity-mentions'
import { findNames } from '@shared/search/find-names'
import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'
import {
  beginsSentence,
  insertEntityMention,
  type MentionChoice,
} from '../../mentions/create-mention'
import { TypedPopover } from '../typed-popover'
import { DisplayStep, NewConceptStep } from './concept-steps'
import { MentionPanel, type MentionRow } from './mention-panel'
import { closeMentionPicker } from './mention-trigger'

type Props = { readonly editor: Editor; readonly projectId: number }

/**
 * Counts search results only; the row that creates a concept comes on top of these.
 */
const MOST_SHOWN = 20

/** The concepts and segments that an "@" may stand for. */
export function MentionPicker({ editor, projectId }: Props) {
  const { t } = useTranslation()
  // Of the reasons for which the popover may report a change, only a press outside ends the
  // session here.
  return (
    <TypedPopover
      editor={editor}
      session={editor.storage.mentionTrigger}
      label={t('common.concepts')}
      className="w-80"
      onOpenChange={(_, { reason }) => reason === 'outside-press' && closeMentionPicker(editor)}
    >
      {({ query }) => <MentionList editor={editor} projectId={projectId} query={query} />}
    </TypedPopover>
  )
}

/** The item that was chosen in the first step, and the query at that time. */
type Step = { readonly query: string; readonly concept: ConceptResult | 'new' }

function MentionList({ editor, projectId, query }: Props & { readonly query: string }) {
  const { t } = useTranslation()
  const surface = useSurface('popover')
  const hintOf = useNamesakeHints()
  // Null while the list is shown. A concept or "new" replaces the list by the matching second
  // step.
  const [step, setStep] = useState<Step | null>(null)
  // one more tells whether the list is shortened
  const search = useMentionSearch(projectId, query, MOST_SHOWN + 1)
  const { data = [], isPending, isPlaceholderData, isError } = search
  const results = data.slice(0, MOST_SHOWN)
  const name = collapseSpaces(query)
  // With "Tob" chosen, "Tob and" is text typed on and keeps the step, but "To" is a changed search
  // and drops it. The step for a new concept is dropped by any change of the query.
  const isWrittenOn = step !== null && step.concept !== 'new' && query.startsWith(step.query)
  // Set during rendering, so React starts again with the list before an outdated step reaches the
  // screen. The condition is false once the step is null, which ends the repetition.
  if (step && step.query !== query && !isWrittenOn) setStep(null)

  /** Replaces the "@" and the query by the mention, and keeps text that was typed after them. */
  const onInsert = (choice: MentionChoice) => {
    // read now, since positions may have changed while a concept was being created
    const typed = editor.storage.mentionTrigger.get()
    // Without a session there is no "@" whose place could be taken.
    if (!typed) return
    const { from } = typed.range
    const written = (step?.query ?? query).trimEnd()
    const isCapitalized =
      beginsSentence(editor.state.doc.resolve(from)) || writtenCapital(written, choice.label)
    const range = { from, to: from + '@'.length + written.length }
    insertEntityMention(editor, range, { ...choice, isCapitalized })
  }
  // Has no dependency list on purpose of the composition check: when an input method finishes, the
  // query may be the same, and only a new render brings the effect back to write the mention.
  useEffect(() => {
    if (!step || step.concept === 'new' || step.query === query || editor.view.composing) return
    const { id, name: label } = step.concept
    onInsert({ type: 'concept', id, label })
  })
  const stepProps = { editor, projectId, onInsert, onBack: () => setStep(null) }
  if (step?.concept === 'new') return <NewConceptStep {...stepProps} name={name} />
  if (step) return <DisplayStep {...stepProps} concept={step.concept} />

  const concepts = results.filter(isConceptResult).map(
    (concept): MentionRow => ({
      ...lookOfConcept(concept, surface),
      hint: hintOf('concept', concept.id) || concept.typeName,
      section: t('common.concepts'),
      onSelect: () => setStep({ query, concept }),
    }),
  )
  const segments = results
    .filter(result => !isConceptResult(result))
    .map(
      ({ id, name: label }): MentionRow => ({
        key: `segment-${id}`,
        label,
        icon: <LineIcon icon={File02Icon} />,
        hint: hintOf('segment', id),
        section: t('common.segments'),
        // No step is set, so onInsert takes the current query as the text to replace.
        onSelect: () => onInsert({ type: 'segment', id, label }),
      }),
    )
  // Enter takes the first row, so the kind of the closest name comes first
  const found =
    results[0]?.type === 'segment' ? [...segments, ...concepts] : [...concepts, ...segments]
  // Stands last, so Enter reaches it unasked only if nothing else was found and the panel isn't
  // waiting for a request.
  const create: MentionRow = {
    key: 'create',
    label: t('editor.mention.createConceptWithName', {
      name: name || t('navigation.untitledConcept'),
    }),
    icon: <Glyph name="plus" />,
    hint: t('editor.mention.selectType'),
    onSelect: () => setStep({ query, concept: 'new' }),
  }
  // after a failed search it isn't known whether the concept exists
  const offersCreate = !isPending && !isError && (name !== '' || results.length === 0)
  // The query as key gives the panel new state for each search, so an index selected among the old
  // rows can't point at a different row among the new ones. TypeForMore receives the uncut count,
  // which is 21 at most.
  return (
    <>
      <MentionPanel
        key={query}
        editor={editor}
        // if fewer letters found nothing, more won't either
        isOutdated={isPending || (isPlaceholderData && results.length > 0)}
        rows={[...found, ...(offersCreate ? [create] : [])]}
        // "@" may also be followed by ordinary text, and "@Rook" isn't Brook
        isOnRequest={findNames(results, namesOf, query, { atWordStart: true }).total === 0}
        note={isError && t('palette.failed')}
      />
      <TypeForMore found={{ shown: results, total: data.length }} />
    </>
  )
}

/**
 * Aliases count as names here, so a query that begins a word of an alias also lets Enter take the
 * first row without an arrow key.
 */
const namesOf = (result: MentionResult) => [
  result.name,
  ...(isConceptResult(result) ? result.aliases.map(({ name }) => name) : []),
]

/**
 * The prefix in the key keeps a concept apart from a segment with the same id, since both kinds
 * share one list. In the active row the classes give up the concept's colour for that of the row.
 */
const lookOfConcept = (concept: ConceptResult, surface: string) => ({
  key: `concept-${concept.id}`,
  label: (
    <span
      className="in-data-active:bg-none! in-data-active:text-inherit! in-data-active:[--concept-text-fill:currentColor]"
      style={conceptColorStyle(concept.typeColor, concept.inheritedTypeColor, surface)}
    >
      {concept.name}
    </span>
  ),
  icon: (
    <ConceptIcon
      icon={concept.icon}
      type={{ color: concept.inheritedTypeColor }}
      surface={surface}
    />
  ),
})
