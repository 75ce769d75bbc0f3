/*
 * Lays out a preview from its props alone: it keeps no state and loads nothing. The caller hands
 * over finished labels, colours and nodes. The row of pictures and the row below the excerpt each
 * drop out when they have nothing to show, so they leave no gap.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Badge } from '../kit/badge'
import type { PreviewImage } from './preview-images'

export interface EntityPreviewCardProps {
  title: string
  titleStyle?: CSSProperties
  icon?: ReactNode
  /**
   * Colours the icon and tints the tile behind it; without `icon` it has no effect.
   */
  iconColor?: string
  images?: readonly PreviewImage[]
  excerpt: ReactNode
  /** Empty while nothing is known. */
  wordCountLabel: string
  /**
   * Shown only beside a word count: while `wordCountLabel` is empty, the whole row is left out.
   */
  updatedLabel: string
}

/** What a concept or segment is about, at a glance. It brings no surface: it lies on a popup or a page. */
export const EntityPreviewCard = ({
  title,
  titleStyle,
  icon,
  iconColor,
  images = [],
  excerpt,
  wordCountLabel,
  updatedLabel,
}: EntityPreviewCardProps) => (
  <div className="flex flex-col gap-2 p-4 text-foreground">
    {(icon || images.length > 0) && (
      <div className="flex flex-wrap gap-2">
        {icon && <IconTile color={iconColor}>{icon}</IconTile>}
        {images.map(image => (
          <img
            key={image.id}
            src={image.src}
            alt={image.alt}
            className="size-10 rounded-md object-cover"
            style={{ objectPosition: image.objectPosition }}
          />
        ))}
      </div>
    )}
    <h3 title={title} className="truncate font-serif text-lg font-medium" style={titleStyle}>
      {title}
    </h3>
    <div className="line-clamp-4 text-pretty text-muted-foreground">{excerpt}</div>
    {wordCountLabel && (
      <div className="flex items-center gap-2 text-xs text-muted-foreground">
        <Badge className="tabular-nums">{wordCountLabel}</Badge>
        {updatedLabel}
      </div>
    )}
  </div>
)

/**
 * Without a colour the icon inherits the text colour, and `currentColor` gives the tile a 12% tint
 * of it.
 */
const IconTile = ({ color, children }: { color?: string; children: ReactNode }) => (
  <span
    className="grid size-10 flex-none place-items-center rounded-md"
    style={{
      color,
      backgroundColor: `color-mix(in oklab, ${color ?? 'currentColor'} 12%, transparent)`,
    }}
  >
    {children}
  </span>
)
