/*
 * Draws the legend as Markdown and replaces the one picture in it with an SVG that lays coloured,
 * numbered regions over the screenshot. Sizes and regions come from the JSON file.
 */
import { docsPictureUrls } from '@pages/features/help/catalogue/docs-media'
import capture from '../../../../packages/content/help/documentation-assets/workspace-overview.json'
import { DocsMarkdown } from '../docs-markdown'

type Region = (typeof capture.regions)[number] & {
  /** An SVG path, for an area that is no rectangle. */
  readonly outline?: string
}

/**
 * Must match the address written in the Markdown as well as a key of `docsPictureUrls`, since it
 * serves for both lookups.
 */
const ADDRESS = '/documentation-assets/workspace-overview.webp'

/** One for each region; `help.css` gives them to the rows of the table too. */
const colors = [1, 2, 3, 4, 5, 6].map(number => `var(--help-region-${number})`)

const annotatedPicture = new Map([
  [ADDRESS, (alt: string) => <AnnotatedPicture key={ADDRESS} alt={alt} />],
])

/** The whole window with its areas numbered; the table in `source` is the legend. */
export const WorkspaceOverviewIllustration = ({ source }: { readonly source: string }) => (
  <DocsMarkdown className="help-overview" content={source} imageComponents={annotatedPicture} />
)

/**
 * The `viewBox` has the capture's own size, so the regions keep their coordinates at any display
 * size. Their order in the JSON decides number and colour.
 */
const AnnotatedPicture = ({ alt }: { readonly alt: string }) => (
  <svg role="img" aria-label={alt} viewBox={`0 0 ${capture.width} ${capture.height}`}>
    <image href={docsPictureUrls.get(ADDRESS)} width={capture.width} height={capture.height} />
    {(capture.regions as readonly Region[]).map((region, at) => (
      <RegionMark key={colors[at]} region={region} color={colors[at]} number={at + 1} />
    ))}
  </svg>
)

type RegionMarkProps = {
  readonly region: Region
  /**
   * Undefined past the sixth region, as `colors` has six entries.
   */
  readonly color: string | undefined
  readonly number: number
}

function RegionMark({ region, color, number }: RegionMarkProps) {
  // With an `outline`, `x` and `y` still place the number, while `width` and `height` go unused.
  const { x, y, width, height, outline } = region
  const look = { fill: color, fillOpacity: 0.2, stroke: color, strokeOpacity: 0.8, strokeWidth: 3 }
  return (
    <g>
      {outline ? <path d={outline} {...look} /> : <rect {...{ x, y, width, height }} {...look} />}
      <rect x={x + 7} y={y + 7} width={34} height={34} rx={6} fill="var(--background)" />
      <text
        x={x + 24}
        y={y + 31}
        textAnchor="middle"
        fontSize={26}
        fontWeight={600}
        fill="var(--foreground)"
      >
        {number}
      </text>
    </g>
  )
}
