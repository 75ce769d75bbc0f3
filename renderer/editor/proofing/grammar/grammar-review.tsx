import {
  grammarRuleName,
  useSetHarperRule,
} from '@pages/foundation/data/spelling/grammar-preferences'
import { Button } from '@pages/foundation/kit/button'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useMemo } from 'react'
import { caretAnchor } from '../caret-anchor'
import {
  applyGrammarSuggestion,
  dismissGrammarIssue,
  findGrammarIssueAt,
  type PlacedIssue,
} from './grammar-check'
import type { GrammarSuggestion } from './grammar-messages'
import type { GrammarState } from './use-grammar'

/** `focus` is false after a click in the text, where the writer may want to type on. */
export type ReviewTarget = { readonly position: number; readonly focus: boolean }

type Props = {
  readonly editor: Editor
  readonly projectId: number
  readonly target: ReviewTarget
  readonly state: Exclude<GrammarState, 'disabled'>
  readonly onRetry: () => void
  readonly onClose: () => void
}

const STATUS_TEXTS = {
  unsupported: 'editor.harper.englishOnly',
  error: 'editor.harper.error',
  checking: 'editor.harper.checking',
  ready: 'editor.harper.noIssue',
} as const

/** What the grammar checker has to say at one place, and what can be done about it. */
export function GrammarReview({ editor, projectId, target, state, onRetry, onClose }: Props) {
  const { t } = useTranslation()
  const issue = findGrammarIssueAt(editor, target.position)
  const anchor = useMemo(() => caretAnchor(editor, target.position), [editor, target])
  const backToText = () => {
    onClose()
    editor.view.focus()
  }
  return (
    <Popover
      open
      onOpenChange={(_, { reason }) => (reason === 'escape-key' ? backToText : onClose)()}
    >
      <PopoverContent
        anchor={anchor}
        align="start"
        aria-label={t('editor.harper.review')}
        initialFocus={target.focus}
        hideWhenDetached
        className="w-80"
      >
        {issue ? (
          <IssueChoices {...{ editor, projectId, issue }} onDone={backToText} />
        ) : (
          <p role="status">{t(STATUS_TEXTS[state])}</p>
        )}
        {!issue && state === 'error' && (
          <Button variant="outline" size="xs" className="self-start" onClick={onRetry}>
            {t('common.retry')}
          </Button>
        )}
      </PopoverContent>
    </Popover>
  )
}

type ChoicesProps = Pick<Props, 'editor' | 'projectId'> & {
  readonly issue: PlacedIssue
  readonly onDone: () => void
}

function IssueChoices({ editor, projectId, issue, onDone }: ChoicesProps) {
  const { t } = useTranslation()
  const { mutateAsync: setRule } = useSetHarperRule()
  const labelOf = ({ kind, text }: GrammarSuggestion) => {
    if (kind === 'insertAfter') return t('editor.harper.insert', { text })
    if (kind === 'remove' || text === '') return t('common.remove')
    return text.trim() === '' ? `“${text}”` : text
  }
  const andClose = (act: () => unknown) => () => {
    act()
    onDone()
  }
  const disableRule = () =>
    attempt(
      () => setRule({ projectId, rule: issue.rule, disabled: true }),
      t('editor.harper.preferencesError'),
    )
  return (
    <>
      <p>{issue.message}</p>
      <div className="flex flex-wrap gap-1.5 empty:hidden">
        {issue.suggestions.map(suggestion => (
          <Button
            key={suggestion.kind + suggestion.text}
            variant="outline"
            size="xs"
            className="h-auto min-h-6 whitespace-pre-wrap"
            onClick={andClose(() => applyGrammarSuggestion(editor, issue, suggestion))}
          >
            {labelOf(suggestion)}
          </Button>
        ))}
      </div>
      <div className="-mx-1 grid justify-items-start border-border border-t pt-1.5 text-muted-foreground">
        <Button
          variant="ghost"
          size="xs"
          onClick={andClose(() => dismissGrammarIssue(editor, issue))}
        >
          {t('editor.harper.ignore')}
        </Button>
        <Button
          variant="ghost"
          size="xs"
          className="h-auto min-h-6 whitespace-normal py-1 text-start leading-normal"
          onClick={andClose(disableRule)}
        >
          {t('editor.harper.disableRule', { rule: grammarRuleName(issue.rule) })}
        </Button>
      </div>
    </>
  )
}
