import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { parseEntityPath } from '@shared/content/entity-path'

/** The name of an open or pinned page in its tooltip: beside others of that name, also which it is. */
export function PageName({ name, url }: { readonly name: string; readonly url: string }) {
  const hintOf = useNamesakeHints()
  const entity = parseEntityPath(url)
  return nameWithHint(name, entity ? hintOf(entity.type, entity.id) : undefined)
}
