/*
 * Lists a concept's aliases as chips and swaps a chip for a text field while its name is being
 * edited. One piece of state says which alias is open, or that a new one is being added, so at
 * most one field shows at a time. Names go from the field to the add or update mutation, and the
 * field itself decides when to close. The header holds the help and the add button, which stay
 * apart from the list.
 */
import HelpCircleIcon from '@hugeicons/core-free-icons/HelpCircleIcon'
import { SectionAddButton } from '@pages/features/documents/inspector/section-add-button'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import {
  useAddConceptAlias,
  useUpdateConceptAlias,
} from '@pages/foundation/data/concepts/concept-aliases'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { AliasChip } from './alias-chip'
import { AliasField } from './alias-field'
import type { SectionProps } from './section-props'

/** The other names of a concept. */
export function AliasesSection({ concept, frame }: SectionProps) {
  const { t } = useTranslation()
  /** The id of the alias whose name is being typed. */
  const [edited, setEdited] = useState<number | 'new' | null>(null)
  /** A key for each new field: the previous one stores its name when it unmounts. */
  const [addition, setAddition] = useState(0)
  // The promise-returning form is needed here: the field waits for it, and shows the problem when
  // it rejects.
  const { mutateAsync: add } = useAddConceptAlias(concept)
  const { mutateAsync: update } = useUpdateConceptAlias(concept)
  const close = () => setEdited(null)
  const beginAdding = () => {
    // The new field is placed in the body of the section, so a folded section is opened first.
    // Without the check, the toggle would fold one that is already open.
    if (frame.collapsed) frame.onToggleCollapsed()
    setEdited('new')
    // The first press gives the key "new 1", the second "new 2". React then drops the old field
    // and mounts an empty one. With the same key, a second press would change nothing, as "edited"
    // is already "new", and the half-written name would stay in the field.
    setAddition(addition + 1)
  }
  return (
    <SidebarDisclosureSection
      {...frame}
      title={t('common.shared.aliases')}
      empty={concept.aliases.length === 0 && edited !== 'new'}
      emptyDescription={t('concept.aliases.emptyDescription')}
      headerAction={
        <>
          <AliasesHelp />
          <SectionAddButton label={t('concept.aliases.addAliasAriaLabel')} onClick={beginAdding} />
        </>
      }
    >
      <div className="flex flex-wrap gap-1">
        {concept.aliases.map(({ id, name }) =>
          id === edited ? (
            <AliasField
              key={id}
              conceptId={concept.id}
              name={name}
              onSave={typed => update({ id, name: typed })}
              onClose={close}
            />
          ) : (
            <AliasChip
              key={id}
              concept={concept}
              alias={{ id, name }}
              onEdit={() => setEdited(id)}
            />
          ),
        )}
        {edited === 'new' && (
          <AliasField
            key={`new ${addition}`}
            conceptId={concept.id}
            name=""
            onSave={add}
            onClose={close}
          />
        )}
      </div>
    </SidebarDisclosureSection>
  )
}

/**
 * The first paragraph is two texts around a literal @, so that the sign can have its own font.
 * Paragraphs 2 to 5 are built from their numbers: one that is added or removed in the texts has to
 * change in that list too.
 */
function AliasesHelp() {
  const { t } = useTranslation()
  return (
    <Popover>
      <PopoverTrigger
        openOnHover
        render={
          <Button variant="ghost" size="iconXs" aria-label={t('concept.aliases.helpAriaLabel')} />
        }
      >
        <LineIcon icon={HelpCircleIcon} size={14} />
      </PopoverTrigger>
      <PopoverContent align="end" className="w-72 text-muted-foreground">
        <PopoverTitle className="font-semibold text-foreground">
          {t('concept.aliases.howItWorksTitle')}
        </PopoverTitle>
        <p>
          {t('concept.aliases.howItWorksParagraph1')} <code className="font-mono">@</code>,{' '}
          {t('concept.aliases.howItWorksParagraph1Tail')}
        </p>
        {([2, 3, 4, 5] as const).map(number => (
          <p key={number}>{t(`concept.aliases.howItWorksParagraph${number}`)}</p>
        ))}
      </PopoverContent>
    </Popover>
  )
}
