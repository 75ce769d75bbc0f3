/*
 * Places a colour picker and a type selector side by side, and saves what is chosen in either
 * through onChange. A concept without a colour of its own stores null, and the picker then has the
 * type's colour as its default. Choosing a type also asks for the focus to go to the concept's
 * text.
 */
import { ConceptTypeSelector } from '@pages/features/concepts/types/concept-type-selector'
import { SidebarDisclosureSection } from '@pages/features/documents/inspector/sidebar-disclosure-section'
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { ColorPickerBar } from '@pages/foundation/kit/color/color-picker-bar'
import { useTranslation } from '@pages/foundation/texts/translate'
import { requestTextFocus } from '@pages/workspace/typing/typed-ahead'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { entityPath } from '@shared/content/entity-path'
import type { SectionProps } from './section-props'

/**
 * The default in the picker when the type gives no colour, or when there is no type. It is never
 * saved from here by itself.
 */
const NO_COLOR = '#808080'

/** A concept's type, and the colour that it has in place of the type's. */
export function TypeSection({ concept, frame, onChange }: SectionProps) {
  // The default is resolved with null in place of the concept's own colour, so it shows what a
  // reset would lead to. An empty value from the picker is saved as null, just like a reset.
  const { t } = useTranslation()
  return (
    <SidebarDisclosureSection {...frame} title={t('common.type')}>
      <div className="flex items-center gap-1" data-tutorial="concept-type">
        <ColorPickerBar
          label={t('concept.color')}
          surface={useSurface('secondary-sidebar')}
          value={concept.color}
          defaultColor={resolveConceptColor(null, concept.type?.color) ?? NO_COLOR}
          onChange={color => onChange({ color: color || null })}
          onReset={() => onChange({ color: null })}
        />
        <ConceptTypeSelector
          projectId={concept.project_id}
          surface="secondary-sidebar"
          value={concept.type_id}
          onChange={type_id => {
            // the next words are for the text; an emptied field still waits for a type
            if (type_id !== null) requestTextFocus({ path: entityPath('concept', concept.id) })
            // Runs for null as well, which takes the type away. The focus is requested before this
            // and does not wait for the save.
            return onChange({ type_id })
          }}
        />
      </div>
    </SidebarDisclosureSection>
  )
}
