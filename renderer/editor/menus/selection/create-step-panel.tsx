import { useCreateProjectBlock } from '@pages/foundation/data/blocks/project-blocks'
import { useCreateConcept } from '@pages/foundation/data/concepts/concepts'
import type { ExternalLink } from '@pages/foundation/data/links/external-links'
import { Input } from '@pages/foundation/kit/fields/input'
import { collapseSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useUnsavedWords } from '@pages/workspace/typing/use-unsaved-words'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { Selection } from '@tiptap/pm/state'
import { type KeyboardEvent, useEffect, useEffectEvent, useState } from 'react'
import { wordsBetween } from '../../extensions/blocks/block-text'
import { completeNodes } from '../../extensions/blocks/complete-nodes'
import { endOfTitle } from '../../extensions/title/title-block'
import type { EditorMenuProps } from '../../host/editor-props'
import { linkMentions } from '../../mentions/quick-link'
import type { CreateStep } from '../../toolbar/create-menu'
import { menuAction } from '../../toolbar/menu-action'
import { changeTextAfter } from '../change-text-after'
import { EntityTargetPicker } from '../links/entity-target-picker'
import { ExternalLinkForm, keepKeysUnlessEscape } from '../links/external-link-form'
import { entityLinkAttributes, externalLinkAttributes } from '../links/link-attributes'
import { useCreateLink } from '../links/use-create-link'
import { NewConceptTypeList } from './new-concept-type-list'
import { useKeptSelection } from './use-kept-selection'

/** A longer selection is not offered as a name. */
const LONGEST_OFFERED_NAME = 120

type StepProps = Pick<EditorMenuProps, 'editor' | 'projectId' | 'onSplitSegment'> & {
  /** Closes the panel and returns to the text. */
  readonly onDone: () => void
}

/** Asks for what is needed to create something from the selected text. */
export function CreateStepPanel({ step, ...props }: StepProps & { readonly step: CreateStep }) {
  const { editor, onDone } = props
  useKeptSelection(editor)
  // pressing in the text changes the selection
  const leave = useEffectEvent(onDone)
  useEffect(() => {
    const onFocus = () => leave()
    editor.on('focus', onFocus)
    return () => void editor.off('focus', onFocus)
  }, [editor])
  const Step = steps[step]
  return <Step {...props} />
}

function leaveWords(editor: Editor): void {
  collapseSelection(editor.view.dom)
  editor.commands.unsetMark('link')
}

function linkWords(editor: Editor, attributes: Record<string, unknown>): void {
  menuAction(editor).setMark('link', attributes).run()
  leaveWords(editor)
}

const LinkStep = ({ editor, projectId, onDone }: StepProps) => (
  <EntityTargetPicker
    projectId={projectId}
    onPick={target => {
      linkWords(editor, entityLinkAttributes(target))
      onDone()
    }}
    onCancel={onDone}
  />
)

function ExternalLinkStep({ editor, projectId, onDone }: StepProps) {
  const insert = (link: ExternalLink) => {
    linkWords(editor, externalLinkAttributes(link))
    onDone()
  }
  const { create, isCreating } = useCreateLink(editor, projectId, insert)
  const words = wordsOf(editor)
  return (
    <div className="w-64 p-2">
      <ExternalLinkForm
        initial={{ title: words }}
        isSaving={isCreating}
        onSubmit={(values, onStored) => create(values, onStored, words)}
        onCancel={onDone}
      />
    </div>
  )
}

/** If the selected text is the concept's name, it becomes a mention. Other text is kept and linked to the concept. */
function ConceptStep({ editor, projectId, onDone }: StepProps) {
  const { t } = useTranslation()
  const words = wordsOf(editor)
  const [name, setName] = useState(words.length <= LONGEST_OFFERED_NAME ? words : '')
  const [isNamed, setIsNamed] = useState(false)
  const creation = useCreateConcept(projectId)
  const drop = useUnsavedWords(isNamed && name !== words && !creation.isPending ? name : '')
  const tieToWords = ({ id }: { readonly id: number }) => {
    drop()
    const concept = { conceptId: id, conceptName: name, value: name, aliasId: null } as const
    const ranges = editor.state.selection.ranges.map(({ $from, $to }) => ({
      from: $from.pos,
      to: $to.pos,
    }))
    linkMentions(editor, { ...concept, matchKind: 'exact' }, ranges)
    leaveWords(editor)
    onDone()
  }
  const create = (typeId: number | null) => {
    if (creation.isPending) return
    const store = () => creation.mutateAsync({ name, typeId })
    void attempt(() => changeTextAfter(editor, store, tieToWords))
  }
  return isNamed ? (
    <NewConceptTypeList
      projectId={projectId}
      name={name}
      onPick={create}
      onBack={() => setIsNamed(false)}
    />
  ) : (
    <NameField
      initialName={name}
      placeholder={t('editor.createMenu.conceptName')}
      hint={t('editor.createMenu.pressEnterToSelectType')}
      onSave={typed => {
        setName(typed)
        setIsNamed(typed !== '')
      }}
      onCancel={onDone}
    />
  )
}

function BlockStep({ editor, projectId, onDone }: StepProps) {
  const { t } = useTranslation()
  const creation = useCreateProjectBlock(projectId)
  const goOn = () => {
    leaveWords(editor)
    onDone()
  }
  const save = (name: string) => {
    const { doc, selection } = editor.state
    const { from, to, $to } = selection
    // without a block that is only touched, and the title, which would be a second one wherever the block is inserted
    const end = $to.parentOffset > 0 ? to : Selection.findFrom(doc.resolve($to.before()), -1)!.to
    const body = doc.cut(Math.max(from, endOfTitle(doc)), end)
    const contentJson: RichContentNode = completeNodes(body).toJSON()
    const block = { name, contentJson, previewText: wordsOf(editor) }
    void attempt(() => changeTextAfter(editor, () => creation.mutateAsync(block), goOn))
  }
  return (
    <NameField
      placeholder={t('editor.createMenu.blockName')}
      isSaving={creation.isPending}
      onSave={name => name && save(name)}
      onCancel={onDone}
    />
  )
}

function SplitSegmentStep({ onSplitSegment, onDone }: StepProps) {
  const { t } = useTranslation()
  return (
    <NameField
      placeholder={t('editor.createMenu.segmentName')}
      onSave={name => {
        onDone()
        onSplitSegment?.(name || undefined)
      }}
      onCancel={onDone}
    />
  )
}

const steps = {
  link: LinkStep,
  externalLink: ExternalLinkStep,
  concept: ConceptStep,
  block: BlockStep,
  splitSegment: SplitSegmentStep,
} satisfies Record<CreateStep, unknown>

type NameFieldProps = {
  readonly initialName?: string
  readonly placeholder: string
  /** What comes after Enter, if that doesn't save yet. */
  readonly hint?: string
  readonly isSaving?: boolean
  readonly onSave: (name: string) => void
  readonly onCancel: () => void
}

function NameField({
  initialName = '',
  placeholder,
  hint,
  isSaving = false,
  onSave,
  onCancel,
}: NameFieldProps) {
  const { t } = useTranslation()
  const [name, setName] = useState(initialName)
  const drop = useUnsavedWords(name === initialName ? '' : name)
  const keepKeys = keepKeysUnlessEscape(() => {
    drop()
    onCancel()
  })
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    keepKeys(event)
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    event.preventDefault()
    // read from the field: a buffered name and its Enter arrive before the next render
    const typed = event.currentTarget.value.trim()
    if (isSaving) return
    if (typed) drop()
    onSave(typed)
  }
  return (
    <div className="grid w-64 gap-1 p-1">
      <Input
        autoFocus
        data-quiet
        value={name}
        placeholder={placeholder}
        aria-label={placeholder}
        onChange={event => setName(event.target.value)}
        onKeyDown={onKeyDown}
      />
      <p className="px-2 pb-1 text-xs text-muted-foreground">
        {hint ?? t('editor.createMenu.pressEnterToSave')}
      </p>
    </div>
  )
}

function wordsOf({ state }: Editor): string {
  const { from, to } = state.selection
  return wordsBetween(state.doc, from, to).trim()
}
