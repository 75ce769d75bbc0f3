import { mergeClassNames } from '../class-names'

interface ColorSwatchProps {
  color?: string | null
  className?: string
}

export const ColorSwatch = ({ color, className }: ColorSwatchProps) => (
  <span
    aria-hidden="true"
    className={mergeClassNames('size-4 flex-none rounded-xs border border-border', className)}
    style={{ backgroundColor: color ?? undefined }}
  />
)

/** A colour at the end of a row, with its digits when it has any. */
export const ColorValueSwatch = ({ color }: Pick<ColorSwatchProps, 'color'>) => (
  <span aria-hidden="true" className="ms-auto flex items-center gap-2">
    {color?.startsWith('#') && (
      <span className="font-mono text-2xs text-muted-foreground">{color}</span>
    )}
    <ColorSwatch color={color} />
  </span>
)
