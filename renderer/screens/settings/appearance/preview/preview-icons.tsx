import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'

/** A row of icons, each in the square that its button would have. */
export const PreviewIcons = ({ icons }: { readonly icons: readonly IconSvgElement[] }) => (
  <span className="flex items-center text-muted-foreground">
    {icons.map((icon, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the icons of a row never move
      <span key={at} className="grid size-7 place-items-center">
        <LineIcon icon={icon} />
      </span>
    ))}
  </span>
)
