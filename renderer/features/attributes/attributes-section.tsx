import { type Attribute, useAttributes } from '@pages/foundation/data/attributes/attributes'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useState } from 'react'
import { SectionAddButton } from '../documents/inspector/section-add-button'
import { SidebarDisclosureSection } from '../documents/inspector/sidebar-disclosure-section'
import type { SectionFrame } from '../documents/inspector/use-section-layout'
import { AttributeDraftRow } from './attribute-draft-row'
import { groupAttributes } from './attribute-groups'
import type { AttributeOwnerProps } from './attribute-owner'
import { AttributesEditor } from './attributes-editor'
import './attributes.css'

type Props = AttributeOwnerProps & {
  readonly frame: SectionFrame
  /** The attributes, where the owner's record has brought them along. */
  readonly known?: Attribute[]
  /** Stands before the add button. */
  readonly headerAction?: ReactNode
}

/** The attributes of a concept or segment, as a section of its side panel. */
export function AttributesSection({ frame, known, headerAction, ...of }: Props) {
  const { t } = useTranslation()
  const query = useAttributes(of.owner, known)
  const groups = groupAttributes(query.data ?? [])
  /** The key of the open draft row; each press of the plus makes a fresh one. */
  const [draftKey, setDraftKey] = useState<number | null>(null)
  const add = () => {
    if (frame.collapsed) frame.onToggleCollapsed()
    setDraftKey((draftKey ?? 0) + 1)
  }
  return (
    <SidebarDisclosureSection
      {...frame}
      title={t('common.shared.attributes')}
      empty={query.data?.length === 0 && draftKey === null}
      emptyDescription={t('concept.attributes.emptyDescription')}
      headerAction={
        <>
          {headerAction}
          <SectionAddButton label={t('common.shared.addAttribute')} onClick={add} />
        </>
      }
    >
      <InlineLoadFailure queries={[query]} text={t('concept.attributes.loadError')} />
      <AttributesEditor {...of} groups={groups} />
      {draftKey !== null && (
        <AttributeDraftRow
          key={draftKey}
          {...of}
          groups={groups}
          onClose={() => setDraftKey(key => (key === draftKey ? null : key))}
        />
      )}
    </SidebarDisclosureSection>
  )
}
