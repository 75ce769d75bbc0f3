import type { CSSProperties, ReactNode } from 'react'
import { Badge } from '../kit/badge'
import { mergeClassNames } from '../kit/class-names'
import type { PreviewImage } from './preview-images'

export interface EntityPreviewCardProps {
  title: string
  titleStyle?: CSSProperties
  titleClassName?: string
  icon?: ReactNode
  iconColor?: string
  images?: readonly PreviewImage[]
  headerAction?: ReactNode
  excerpt: ReactNode
  /** Empty while nothing is known. */
  wordCountLabel: string
  metadataSuffix?: string
  updatedLabel: string
  footer?: ReactNode
  className?: string
  style?: CSSProperties
}

/** What a concept or segment is about, at a glance. It brings no surface: it lies on a popup or a page. */
export const EntityPreviewCard = ({
  title,
  titleStyle,
  titleClassName,
  icon,
  iconColor,
  images = [],
  headerAction,
  excerpt,
  wordCountLabel,
  metadataSuffix,
  updatedLabel,
  footer,
  className,
  style,
}: EntityPreviewCardProps) => (
  <div className={mergeClassNames('flex flex-col text-foreground', className)} style={style}>
    <div className="flex flex-col gap-2 p-4">
      {(icon || images.length > 0 || headerAction) && (
        <div className="flex items-start gap-2">
          <div className="flex min-w-0 flex-1 flex-wrap gap-2">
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
          {headerAction}
        </div>
      )}
      <h3
        title={title}
        className={mergeClassNames('truncate font-serif text-lg font-medium', titleClassName)}
        style={titleStyle}
      >
        {title}
      </h3>
      <div className="line-clamp-4 text-pretty text-muted-foreground">{excerpt}</div>
      {wordCountLabel && (
        <div className="flex items-center gap-2 text-xs text-muted-foreground">
          <Badge className="tabular-nums">
            {metadataSuffix ? `${wordCountLabel} · ${metadataSuffix}` : wordCountLabel}
          </Badge>
          {updatedLabel}
        </div>
      )}
    </div>
    {footer && <div className="border-t border-border p-4">{footer}</div>}
  </div>
)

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
