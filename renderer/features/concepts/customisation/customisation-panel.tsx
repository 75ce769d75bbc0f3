/*
 * Shows one row for each sidebar section and writes a change at once, without a save button. What
 * a row shows comes from the visibility query for the scope, where an entry is either customised
 * in this scope or inherited from a source. Null as the new value removes a customisation, for one
 * section or, without a section, for the whole scope. The types are loaded to name the source and
 * the scope.
 */
import ArrowTurnBackwardIcon from '@hugeicons/core-free-icons/ArrowTurnBackwardIcon'
import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { useConceptTypes } from '@pages/foundation/data/concepts/concept-types'
import {
  useSetConceptSidebarVisibility,
  useSidebarVisibility,
} from '@pages/foundation/data/concepts/sidebar-visibility'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  CONCEPT_SIDEBAR_SECTIONS,
  type ConceptSidebarSection,
  type SectionVisibility,
  type SidebarVisibilityScope,
} from '@shared/concepts/sidebar-visibility'
import { useId } from 'react'
import { conceptSections } from './concept-sections'
import { SectionsPlaceholder } from './sections-placeholder'

export type CustomisationProps = {
  readonly projectId: number
  readonly scope: SidebarVisibilityScope
  /** For the scope of a concept. */
  readonly concept?: { readonly name: string; readonly type_id: number | null }
}

/** Switches the sections of concepts' side panels on and off: for a project, a type or one concept. */
export function ConceptSidebarCustomisationPanel({
  projectId,
  scope,
  concept,
}: CustomisationProps) {
  const { t } = useTranslation()
  const types = useConceptTypes(projectId).data
  // A concept can inherit from its type, so the type goes along with the scope.
  const visibility = useSidebarVisibility(projectId, scope, concept?.type_id)
  const { mutate: write, isPending, isError } = useSetConceptSidebarVisibility(projectId, scope)
  const { sections } = visibility
  const typeOf = (id?: number | null) => types?.find(type => type.id === id)
  // In the scope of a type this is the type itself, in that of a concept the concept's type, if it
  // has one. For a project it stays undefined.
  const type = typeOf(scope.kind === 'type' ? scope.id : concept?.type_id)
  // Falls back to the project's label, also for a type that is not in the loaded list.
  const nameOf = (source: SidebarVisibilityScope) =>
    (source.kind === 'type' && typeOf(source.id)?.name) || t('sidebar.customisation.project')
  // Explains a hidden section to someone looking at a single concept, and just when the choice was
  // made elsewhere. A section hidden by the type names that type; one hidden on the concept itself
  // needs no explanation.
  const hiddenBy = (entry?: SectionVisibility) =>
    concept && entry && !entry.visible && !entry.customised
      ? t('sidebar.customisation.hiddenBy', { source: nameOf(entry.source) })
      : undefined
  const effect = {
    concept: t('sidebar.customisation.onlyConcept'),
    type: t('sidebar.customisation.typeEffect', { type: type?.name ?? '' }),
    project: t('sidebar.customisation.projectEffect'),
  }[scope.kind]
  // Empty until the sections are loaded, which also keeps the reset button disabled.
  const customised = [...(sections ?? [])].filter(([, entry]) => entry.customised)
  const reset = () => {
    // Holds the choices from the render in which reset was clicked, so they survive the reset
    // itself. If just the image was customised as hidden, one write hides it again; sections that
    // were inherited are not written and go on inheriting.
    const undo = () => {
      for (const [section, { visible }] of customised) write({ section, visible })
    }
    // The toast with its undo waits for success, since a failed reset has nothing to take back.
    write(
      { visible: null },
      { onSuccess: () => toast.success(t('common.defaultsAreBack'), { undo }) },
    )
  }
  // While a write is pending, changes from the rows are dropped, not queued, so a row cannot start
  // a second write over the first. The placeholder covers both loading and a failed load, whereas
  // a failed write leaves the rows in place and adds an alert below them.
  return (
    <div className="grid grid-cols-1 gap-2">
      <header className="flex items-center gap-2 font-semibold">
        {renderIconByName(type?.icon, { size: 16, strokeWidth: 1.5 }) ?? (
          <LineIcon
            icon={scope.kind === 'project' ? Book02Icon : Folder01Icon}
            className="flex-none"
          />
        )}
        <span className="truncate">{concept?.name ?? nameOf(scope)}</span>
      </header>
      {!sections && <SectionsPlaceholder query={visibility} />}
      {sections &&
        CONCEPT_SIDEBAR_SECTIONS.map(section => (
          <SectionRow
            key={section}
            section={section}
            entry={sections.get(section)}
            sourceText={hiddenBy(sections.get(section))}
            onChange={visible => !isPending && write({ section, visible })}
          />
        ))}
      {isError && (
        <p role="alert" className="text-xs text-destructive">
          {t('sidebar.customisation.saveError')}
        </p>
      )}
      <p className="text-xs wrap-anywhere text-muted-foreground">{effect}</p>
      <Button
        variant="outline"
        size="sm"
        disabled={customised.length === 0 || isPending}
        onClick={reset}
      >
        {t(
          concept && type
            ? 'sidebar.customisation.resetToType'
            : 'sidebar.customisation.resetDefaults',
        )}
      </Button>
    </div>
  )
}

type SectionRowProps = {
  readonly section: ConceptSidebarSection
  readonly entry: SectionVisibility | undefined
  /**
   * Set for a section that is hidden from elsewhere, and names the place.
   */
  readonly sourceText: string | undefined
  /** Null goes back to the inherited value. */
  readonly onChange: (visible: boolean | null) => void
}

/**
 * A section without an entry is shown as switched on. The switch sends true or false; going back
 * to the inherited value takes the button, which appears for customised sections alone.
 */
function SectionRow({ section, entry, sourceText, onChange }: SectionRowProps) {
  const { t } = useTranslation()
  // Links the switch to the source text for screen readers. The paragraph is rendered even without
  // text, so the reference has a target.
  const sourceId = useId()
  const label = t(conceptSections[section].label)
  return (
    <div className="flex min-h-6 items-center gap-2">
      <LineIcon
        icon={conceptSections[section].icon}
        size={14}
        className="flex-none text-muted-foreground"
      />
      <div className="min-w-0 flex-1">
        {label}
        <p id={sourceId} title={sourceText} className="truncate text-xs text-muted-foreground">
          {sourceText}
        </p>
      </div>
      {entry?.customised && (
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('sidebar.customisation.resetSection', { section: label })}
          onClick={() => onChange(null)}
        >
          <LineIcon icon={ArrowTurnBackwardIcon} size={14} />
        </Button>
      )}
      <Switch
        size="sm"
        aria-label={label}
        aria-describedby={sourceId}
        checked={entry?.visible ?? true}
        onCheckedChange={visible => onChange(visible)}
      />
    </div>
  )
}
