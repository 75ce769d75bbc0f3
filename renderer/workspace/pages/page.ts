import type { IconSvgElement } from '@hugeicons/react'
import type { RouteLayout } from '@pages/foundation/kit/loading/route-skeleton'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import type { PageEntity } from '@shared/content/entity-path'
import type { FeatureModuleId } from '@shared/preferences/feature-modules'

type AtPath = {
  readonly path: string
  /** Also matches `path/…`; the screen gets the rest of the path as its parameter. */
  readonly hasSubpages?: true
  readonly entity?: never
}

/** One page for each entity of a kind; the screen gets the id as its parameter. */
type OfEntity = { readonly entity: PageEntity; readonly path?: never; readonly hasSubpages?: never }

export type Page = (AtPath | OfEntity) & {
  /** The tab of an entity shows it only until the entity's name has loaded. */
  readonly title: PlainTextKey
  readonly icon: IconSvgElement
  /** What stands in for the screen while it loads. */
  readonly skeleton: 'editor' | 'folder' | RouteLayout
  /** With keywords (English, lower case) the palette offers the page. */
  readonly keywords?: readonly string[]
  /** Rail and palette leave the page out while this module is switched off. */
  readonly moduleId?: FeatureModuleId
  /** Opens without a project too. */
  readonly needsNoProject?: true
}
