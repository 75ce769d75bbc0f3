/*
 * Shows one alias of a concept as a button with a menu to edit or delete it. Deleting first asks
 * how often the alias is used: an unused one is removed at once, a used one opens a dialog that
 * states the counts and removes it on confirmation. Editing is left to the parent through onEdit.
 */
import {
  type ConceptAlias,
  useConceptAliasUsage,
  useDeleteConceptAlias,
} from '@pages/foundation/data/concepts/concept-aliases'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import type { SectionProps } from './section-props'

type Props = Pick<SectionProps, 'concept'> & {
  readonly alias: Pick<ConceptAlias, 'id' | 'name'>
  readonly onEdit: () => void
}

/**
 * Mentions are counted one by one, sources are the documents the dialog speaks of.
 */
type Usage = { readonly mentionCount: number; readonly sourceCount: number }

/** An alias with its menu. One that mentions still show is deleted only after a question. */
export function AliasChip({ concept, alias: { id, name }, onEdit }: Props) {
  const { t } = useTranslation()
  const getUsage = useConceptAliasUsage()
  const { mutateAsync: remove, isPending } = useDeleteConceptAlias(concept)
  const [isChecking, setIsChecking] = useState(false)
  // Doubles as the dialog's open state: counts open it, null closes it.
  const [usage, setUsage] = useState<Usage | null>(null)
  // Only mentionCount decides. With 3 mentions in 2 documents the counts go into the state and the
  // dialog asks; with 0 mentions remove runs straight away. The usage is fetched at each attempt
  // to delete, so the answer does not rest on counts from an earlier one.
  const removeUnlessUsed = async () => {
    setIsChecking(true)
    // The lookup and the direct removal share one attempt, so a failed lookup never leads to a
    // removal.
    await attempt(async () => {
      const { mentionCount, sourceCount } = await getUsage(id)
      if (mentionCount > 0) setUsage({ mentionCount, sourceCount })
      else await remove(id)
    })
    // Runs after success and failure alike, as long as attempt itself does not throw. Until then
    // the menu's trigger is disabled, which keeps a second check from starting.
    setIsChecking(false)
  }
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger
          disabled={isChecking}
          title={isChecking ? t('concept.aliases.checkingUsage') : name}
          aria-label={t('concept.aliases.aliasOptionsAriaLabel', { name })}
          render={
            <Button
              variant="ghost"
              size="xs"
              className="max-w-full shrink bg-muted font-normal text-foreground"
            />
          }
        >
          <span className="truncate">{name}</span>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="start">
          <DropdownMenuItem onClick={onEdit}>{t('common.edit')}</DropdownMenuItem>
          <DropdownMenuItem variant="destructive" onClick={removeUnlessUsed}>
            {t('common.delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      {usage && (
        <DeleteConfirmDialog
          open
          onOpenChange={() => setUsage(null)}
          title={t('common.shared.removeAlias')}
          description={t('concept.aliases.removeAliasDescription', {
            mentions: t('concept.aliases.usedMentions', { count: usage.mentionCount }),
            documents: t('concept.aliases.usedDocuments', { count: usage.sourceCount }),
          })}
          confirmText={t('common.shared.removeAlias')}
          loading={isPending}
          onConfirm={() => attempt(() => remove(id))}
        />
      )}
    </>
  )
}
