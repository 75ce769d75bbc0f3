import type { GraphSettings } from '@shared/planning/graph-preferences'
import type { PlacedLink, PlacedNode, StoryLayout } from '../layout/story-layout'
import type { GraphColors } from './graph-colors'

export type SceneNode = {
  readonly node: PlacedNode
  readonly fill: string
  readonly stroke: string
}

export type SceneLink = {
  readonly link: PlacedLink
  /** One for each relationship type on the line. */
  readonly colors: readonly string[]
  readonly width: number
}

/** The layout with every colour and width worked out, so that a frame only draws. */
export type Scene = ReturnType<typeof createScene>

export function createScene(layout: StoryLayout, settings: GraphSettings, colors: GraphColors) {
  const nodes = layout.nodes.map((node): SceneNode => {
    const stroke = colors.readable(node.group?.color ?? node.color)
    return { node, stroke, fill: colors.tint(stroke, 0.7) }
  })
  const links = layout.links.map((link): SceneLink => {
    const segments = link.relationshipSegments
    const mentions = segments[0]?.occurrenceCount
    const weight = mentions ? Math.min(2, 0.8 + Math.log2(mentions) / 4) : 1.5
    return {
      link,
      colors: [...new Set(segments.map(({ color }) => colors.readable(color)))],
      width: settings.linkThickness * weight,
    }
  })
  // Lines that look alike follow each other: changing the canvas's style costs more than a line.
  const styleOf = ({ link, colors }: SceneLink) => `${link.kind}${colors}`
  links.sort((a, b) => styleOf(a).localeCompare(styleOf(b)) || a.width - b.width)
  return { nodes, links, settings, colors }
}
