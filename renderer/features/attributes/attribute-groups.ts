import type { Attribute } from '@pages/foundation/data/attributes/attributes'
import { ATTRIBUTE_TYPES, type AttributeType } from '@shared/concepts/attribute-types'
import { groupPairs } from '@shared/utils/group-pairs'

export type AttributeGroup = {
  /** The id of its oldest attribute, so it survives renaming and sorting. */
  readonly id: number
  readonly key: string
  readonly type: AttributeType
  readonly attributes: readonly Attribute[]
}

/** The attributes by key, in the order of each key's first one. */
export function groupAttributes(list: readonly Attribute[]): AttributeGroup[] {
  const groups = groupPairs(list.map(attribute => [attribute.key, attribute]))
  return [...groups].map(([key, attributes]) => ({
    id: Math.min(...attributes.map(({ id }) => id)),
    key,
    type: ATTRIBUTE_TYPES.find(type => type === attributes[0]?.attribute_type) ?? 'text',
    attributes,
  }))
}

export const idsOf = ({ attributes }: AttributeGroup) => attributes.map(({ id }) => id)
