import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import { useIsZenShown } from '@pages/workspace/zen-mode'
import type { DocumentKind } from '@shared/content/rich-content'
import { type ComponentType, memo } from 'react'
import { useLoadedDocumentId } from '../branches/use-loaded-document-id'
import {
  type OpenedBranch,
  type QueryOptionsFor,
  useOpenedDocumentBranch,
} from '../branches/use-opened-document-branch'
import { MissingDocument } from '../missing-document'
import type { DocumentRecord } from './document-record'

export type LoadedDocument<Row> = { readonly record: Row; readonly opened: OpenedBranch }

type Props<Row> = {
  readonly type: DocumentKind
  readonly id: number
  readonly queryOptionsFor: QueryOptionsFor<Row>
  readonly screen: ComponentType<LoadedDocument<NonNullable<Row>>>
}

/** Loads a document on the branch that this pane shows, and renders its screen once it is there. */
export function DocumentLoader<Row extends DocumentRecord | null>(props: Props<Row>) {
  const id = useLoadedDocumentId(props.type, props.id, props.queryOptionsFor)
  return <ShownDocument {...props} id={id} />
}

function Shown<Row extends DocumentRecord | null>({
  type,
  id,
  queryOptionsFor,
  screen: Screen,
}: Props<Row>) {
  const opened = useOpenedDocumentBranch({ type, id }, queryOptionsFor)
  const { data: record, error } = opened.documentQuery
  if (record) return <Screen record={record} opened={opened} />
  return error || record === null ? <MissingDocument error={error} /> : <DocumentSkeleton />
}

/** Memoized, so that the document on screen is not re-rendered while the next one loads. */
const ShownDocument = memo(Shown) as typeof Shown

const DocumentSkeleton = () => <PageSkeleton sidebarOpen={false} zenMode={useIsZenShown()} />
