/*
 * Reads the attributes of a document owner and changes them through `window.api`. The writing
 * hooks share one helper, which sends the request and, on success, reports `attributesChanged`
 * with the owner and whether dates are affected. Each hook brings its own request and its own test
 * for dates, which may look at the change, at the answer or at neither. Every change has to carry
 * its `owner`, even where the request needs only an id, because the refresh is told whose
 * attributes changed.
 */
import { DATE_FIELDS, namesAnyOf, RELATIVE_FIELDS } from '@shared/concepts/attribute-dates'
import type { AttributeType } from '@shared/concepts/attribute-types'
import type { DocumentKind } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { attributeKeys } from './attribute-keys'

export type Attribute = Awaited<ReturnType<WindowApi['getAttributes']>>[number]
export type AttributePatch = Parameters<WindowApi['updateAttribute']>[1]
export type AttributeData = Omit<AttributePatch, 'key' | 'value'>

/** `known` is shown until the first response: a concept's record already contains its attributes. */
export const useAttributes = ({ type, id }: DocumentOwner, known?: Attribute[]) =>
  useQuery({
    queryKey: attributeKeys.attributes(type, id),
    queryFn: () => window.api.getAttributes(type, id),
    placeholderData: known,
  })

/** The keys in use on a project's concepts, or on its segments. */
export const useAttributeKeys = (projectId: Id, kind: DocumentKind, enabled = true) =>
  useQuery({
    queryKey: attributeKeys.attributeKeys(projectId, kind),
    // The assertion holds because the query is disabled for a null, undefined or zero id.
    queryFn: () => window.api.getAttributeKeysByProject(projectId!, kind),
    enabled: enabled && Boolean(projectId),
    staleTime: 60_000,
  })

type OfOwner<Fields> = Fields & { readonly owner: DocumentOwner }

/** These mutations settle once the lists on screen show the change. */
function useAttributeMutation<Change extends OfOwner<object>, Result>(
  mutationFn: (change: Change) => Promise<Result>,
  affectsDates: (change: Change, result: Result) => boolean,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn,
    // The promise is returned, so the mutation stays pending until the refresh has resolved. A
    // failed request refreshes nothing.
    onSuccess: (result, change) =>
      refreshAfter(client, 'attributesChanged', {
        owner: change.owner,
        affectsDates: affectsDates(change, result),
      }),
  })
}

/**
 * For changes to a whole group and for imports, where neither the change nor the answer is
 * examined for dates.
 */
const always = () => true

type NewAttribute = OfOwner<{ key: string; value: string; data?: AttributeData }>

/**
 * `data` is optional in the request, so the type is taken from the attribute that comes back, not
 * from what was sent.
 */
export const useAddAttribute = () =>
  useAttributeMutation(
    ({ owner, key, value, data }: NewAttribute) =>
      window.api.addAttribute(owner.type, owner.id, key, value, data),
    (_, added) => added.attribute_type === 'date',
  )

/**
 * Here the patch alone decides. A new key or colour counts as a change of dates too, not just the
 * date fields themselves.
 */
export const useUpdateAttribute = () =>
  useAttributeMutation(
    ({ id, data }: OfOwner<{ id: number; data: AttributePatch }>) =>
      window.api.updateAttribute(id, data),
    ({ data }) => namesAnyOf(data, ['key', 'color', ...DATE_FIELDS, ...RELATIVE_FIELDS]),
  )

/** Fails for a date that relative dates depend on; `useAttributeDeletion` then asks the writer. */
export const useDeleteAttribute = () =>
  useAttributeMutation(
    ({ id, freezeDependents }: OfOwner<{ id: number; freezeDependents?: boolean }>) =>
      window.api.deleteAttribute(id, freezeDependents),
    (_, deleted) => deleted?.isDate ?? false,
  )

/**
 * The order of the attributes leaves their dates as they are, so the date test is constantly
 * false.
 */
export const useReorderAttributes = () =>
  useAttributeMutation(
    ({ owner, ids }: OfOwner<{ ids: readonly number[] }>) =>
      window.api.reorderAttributes(owner.type, owner.id, ids),
    () => false,
  )

export const useRenameAttributeGroup = () =>
  useAttributeMutation(
    ({ owner, key, newKey }: OfOwner<{ key: string; newKey: string }>) =>
      window.api.renameAttributeGroup(owner.type, owner.id, key, newKey),
    always,
  )

export const useReplaceAttributeGroupType = () =>
  useAttributeMutation(
    ({
      owner,
      key,
      type,
      replace,
    }: OfOwner<{ key: string; type: AttributeType; replace: boolean }>) =>
      window.api.replaceAttributeGroupType(owner.type, owner.id, key, type, replace),
    always,
  )

/**
 * The import request names its two ends by other fields: `{ type, id: 3 }` becomes `{ entityType,
 * entityId: 3 }`.
 */
const asEntity = ({ type, id }: DocumentOwner) => ({ entityType: type, entityId: id })

export const useImportAttributes = () =>
  useAttributeMutation(
    ({ owner, source }: OfOwner<{ source: DocumentOwner }>) =>
      window.api.importAttributesFromEntity(asEntity(owner), asEntity(source)),
    always,
  )
