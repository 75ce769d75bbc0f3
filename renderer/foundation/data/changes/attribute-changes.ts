/*
 * Lists the queries that go stale when an owner's attributes or the dates change. The concept's
 * own query joins only for concept owners, the date queries only if the caller reports that dates
 * are affected.
 */
import type { DocumentOwner } from '@shared/documents/document-owner'
import { attributeKeys } from '../attributes/attribute-keys'
import { documentKeys } from '../documents/document-keys'
import { type ChangeRows, when } from './change-rows'
import { attributeDates } from './stale-groups'

type AttributeChange = { readonly owner: DocumentOwner; readonly affectsDates: boolean }

export const attributeChanges = {
  attributesChanged: ({ owner, affectsDates }: AttributeChange) => [
    attributeKeys.attributes(owner.type, owner.id),
    attributeKeys.attributeKeys(),
    ...when(owner.type === 'concept', [documentKeys.concept(owner.id)]),
    ...when(affectsDates, attributeDates()),
  ],
  // Without an id the key covers the queries of every concept.
  datesChanged: () => [...attributeDates(), documentKeys.concept()],
} satisfies ChangeRows
