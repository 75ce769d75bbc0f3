import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import type { Relationship } from '@pages/foundation/data/relationships/relationships'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { NameHint } from '@pages/foundation/kit/name-hint'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { EntityIcon, EntityName, lookOfEnd } from './entity-look'
import { isSameEntity } from './relationship-groups'

export const otherEnd = ({ source, target }: Relationship, entity: DocumentOwner | null) =>
  !entity || isSameEntity(source, entity) ? target : source

type Props = {
  readonly relationship: Relationship
  /** Whose list this is. Without one, the row shows both ends. */
  readonly entity: DocumentOwner | null
  readonly surface: string
  readonly mentionCount?: number
  readonly onEdit: () => void
  readonly onDelete: () => void
}

export function RelationshipRow({
  relationship,
  entity,
  surface,
  mentionCount,
  onEdit,
  onDelete,
}: Props) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  const other = lookOfEnd(otherEnd(relationship, entity))
  const { name } = other
  const text = entity ? name : `${relationship.source.name} → ${name}`
  return (
    <div className="relationship-row">
      <PageLink
        to={entityPath(other.type, other.id)}
        draggable={false}
        title={[text, relationship.notes].filter(Boolean).join('\n')}
        aria-label={t('relationships.goTo', { name: text })}
      >
        {entity ? (
          <EntityIcon entity={other} surface={surface} />
        ) : (
          <>
            <EntityName entity={lookOfEnd(relationship.source)} surface={surface} />
            <span className="text-muted-foreground">→</span>
          </>
        )}
        <EntityName entity={other} surface={surface} />
        <NameHint text={hintOf(other.type, other.id)} />
        {Boolean(mentionCount) && (
          <small className="text-2xs text-muted-foreground">×{mentionCount}</small>
        )}
      </PageLink>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t('relationships.editWith', { name })}
        onClick={onEdit}
      >
        <LineIcon icon={PencilEdit01Icon} size={14} />
      </Button>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t('relationships.deleteWith', { name })}
        onClick={onDelete}
      >
        <Glyph name="cross" size={12} />
      </Button>
    </div>
  )
}
