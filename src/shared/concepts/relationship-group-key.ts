/** Which end of all its relationships the entity is whose list is shown. */
export type RelationshipSide = 'source' | 'target' | 'mixed'

/** What the stored order of an entity's relationships calls a group: one type, seen from one side. */
export function relationshipGroupKey(typeId: number, side: RelationshipSide): string {
  return `${side}:${typeId}`
}

/** The same group of another relationship type; a key of another form stays as it is. */
export function withRelationshipType(
  groupKey: string,
  toTypeId: (typeId: number) => number,
): string {
  const [, side, typeId] = /^(source|target|mixed):(\d+)$/.exec(groupKey) ?? []
  return side ? `${side}:${toTypeId(Number(typeId))}` : groupKey
}
