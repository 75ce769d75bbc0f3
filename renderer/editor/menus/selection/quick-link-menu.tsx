import Link01Icon from '@hugeicons/core-free-icons/Link01Icon'
import {
  type ConceptLinkLookup,
  type ConceptLinkMatch,
  useConceptLinkLookup,
} from '@pages/foundation/data/mentions/concept-link-lookup'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import {
  DropdownMenu,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { Fragment } from 'react'
import type { EditorMenuProps } from '../../host/editor-props'
import { nameOfMatch } from '../../mentions/create-mention'
import {
  findExactConceptMatches,
  findUnlinkedMentions,
  linkMentions,
} from '../../mentions/quick-link'
import { ToolbarMenuContent } from '../../toolbar/choice-menu'
import { ToolbarButton } from '../../toolbar/editor-toolbar'

/** Shows while the name of a concept is selected, and makes it a mention. */
export function QuickLinkMenu({ editor, projectId, currentEntity }: EditorMenuProps) {
  const { t } = useTranslation()
  const lookup = useConceptLinkLookup(projectId)
  const ownId = currentEntity?.type === 'concept' ? currentEntity.id : undefined
  const found = useEditorState({
    editor,
    selector: ({ editor }) => lookup && findExactConceptMatches(editor.state, lookup, ownId),
  })
  const hintOf = useNamesakeHints()
  const [first, ...others] = found?.matches ?? []
  if (!lookup || !found || !first) return null
  const { matches, name, range } = found
  return (
    <DropdownMenu>
      <ToolbarButton
        opens={DropdownMenuTrigger}
        icon={Link01Icon}
        tooltip={t('editor.quickLinkConcept', {
          name: others.length > 0 ? first.value : first.conceptName,
        })}
      />
      <ToolbarMenuContent editor={editor}>
        {matches.map(match => (
          <Fragment key={match.conceptId}>
            {others.length > 0 && (
              <DropdownMenuLabel>{nameOfMatch(match, hintOf)}</DropdownMenuLabel>
            )}
            <DropdownMenuItem onClick={() => linkMentions(editor, match, [range])}>
              {t('editor.quickLinkThisMention')}
            </DropdownMenuItem>
            <LinkAllItem editor={editor} match={match} name={name} lookup={lookup} />
          </Fragment>
        ))}
      </ToolbarMenuContent>
    </DropdownMenu>
  )
}

type LinkAllProps = {
  readonly editor: Editor
  readonly match: ConceptLinkMatch
  readonly name: string
  readonly lookup: ConceptLinkLookup
}

/** A component of its own, so that the text is searched only when the menu opens. */
function LinkAllItem({ editor, match, name, lookup }: LinkAllProps) {
  const { t } = useTranslation()
  const find = () => findUnlinkedMentions(editor.state.doc, name, lookup)
  const count = find().length
  return (
    <DropdownMenuItem disabled={count === 0} onClick={() => linkMentions(editor, match, find())}>
      {t('editor.quickLinkAllMentions', { count })}
    </DropdownMenuItem>
  )
}
