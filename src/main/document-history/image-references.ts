import type { DatabaseReader, Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { attributesOf, childrenOf, isLooseNode } from '@shared/content/rich-content'
import { documentRevisionImagesTable } from '@shared/db/schemas/document-history'
import { parseJson } from '@shared/utils/parse-json'
import { sql } from 'drizzle-orm'

export type StoredImage = {
  readonly id: number
  readonly url: string
  readonly thumbnail_url: string
}

/** Remembers the pictures of a revision, so that their files outlive the images' deletion. */
export function recordRevisionImageReferences(
  transaction: Transaction,
  revisionId: number,
  text: string,
): void {
  const references = getImageReferences(text)
  if (references.length === 0) return
  transaction.run(sql`
    INSERT INTO ${documentRevisionImagesTable} (revision_id, reference)
    SELECT ${revisionId}, value FROM json_each(${JSON.stringify(references)})
  `)
}

/** The pictures that a stored text shows: "id:" with an image's id, "url:" with its address. */
export function getImageReferences(text: string): string[] {
  return text.includes('"image"') ? [...new Set(imageReferencesIn(parseJson(text)))] : []
}

export const referencesTo = ({ id, url, thumbnail_url }: StoredImage): string[] => [
  idReference(id),
  urlReference(url),
  urlReference(thumbnail_url),
]

/** Which of them any revision has. */
export function findReferencesInHistory(
  database: DatabaseReader,
  references: readonly string[],
): string[] {
  const { reference } = documentRevisionImagesTable
  return database
    .selectDistinct({ reference })
    .from(documentRevisionImagesTable)
    .where(isOneOf(reference, references))
    .all()
    .map(row => row.reference)
}

function imageReferencesIn(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(imageReferencesIn)
  if (!isLooseNode(value)) return []
  const { imageId, src } = value.type === 'image' ? attributesOf(value) : {}
  return [
    ...(typeof imageId === 'number' ? [idReference(imageId)] : []),
    // a picture that lies in the text itself has no file to keep, and an index of such texts slows each save
    ...(typeof src === 'string' && !src.startsWith('data:') ? [urlReference(src)] : []),
    ...childrenOf(value).flatMap(imageReferencesIn),
  ]
}

const idReference = (id: number) => `id:${id}`
const urlReference = (url: string) => `url:${url}`
