import { collectSubtreeIds } from '../tree/subtree'

export type TypeLink = { readonly id: number; readonly parent_type_id: number | null }

/** A type and its ancestors, nearest first. Ends at a type that is not listed, or at a loop. */
export function typeChain<Type extends TypeLink>(
  types: readonly Type[],
  typeId: number | null,
): Type[] {
  const byId = new Map<number | null, Type>(types.map(type => [type.id, type]))
  const chain = new Set<Type>()
  for (
    let type = byId.get(typeId);
    type && !chain.has(type);
    type = byId.get(type.parent_type_id)
  ) {
    chain.add(type)
  }
  return [...chain]
}

/** The id of a type, followed by those of all types below it. */
export function collectTypeSubtreeIds(types: readonly TypeLink[], typeId: number): number[] {
  const links = types.map(({ id, parent_type_id }) => ({ id, parent_folder_id: parent_type_id }))
  return [...collectSubtreeIds(links, [typeId])]
}
