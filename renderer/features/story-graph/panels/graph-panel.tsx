/*
 * Gives the graph's panels their common frame: a button that opens a popover with a title, a
 * status, a close button and the panel's own controls. The panels share `PanelProps`, so they all
 * read the same settings and hand back patches.
 */
import { Popover as Primitive } from '@base-ui/react/popover'
import type { IconSvgElement } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { GraphSettings } from '@shared/planning/graph-preferences'
import type { ReactNode } from 'react'
import { GraphButton } from '../../graphs/graph-button'

/**
 * `update` takes only the settings that change. The patch is shallow, so a nested value such as
 * `filters` or `groups` must be passed whole.
 */
export type PanelProps = {
  readonly preferences: GraphSettings
  readonly update: (patch: Partial<GraphSettings>) => void
}

type GraphPanelProps = {
  readonly icon: IconSvgElement
  readonly title: string
  /** Says that the panel is in effect; its button is then marked too. */
  readonly status?: string
  readonly children: ReactNode
}

/** A button on the graph, and the popover that it opens. */
export function GraphPanel({ icon, title, status, children }: GraphPanelProps) {
  const { t } = useTranslation()
  // `status` appears twice, as a dot on the button and as text in the header, so the dot shows
  // while the popover is closed. Without a status there is no dot.
  return (
    <Popover>
      <PopoverTrigger render={<GraphButton icon={icon} tooltip={title} tooltipPosition="left" />}>
        {status && <span className="absolute top-1 right-1 size-1.5 rounded-full bg-primary" />}
      </PopoverTrigger>
      <PopoverContent
        side="left"
        align="start"
        sideOffset={8}
        className="max-h-[min(34rem,100vh-8rem)] w-80 p-3 *:flex-none"
      >
        <header className="flex items-center gap-2">
          <PopoverTitle className="font-semibold">{title}</PopoverTitle>
          <span className="flex-1 text-xs text-muted-foreground">{status}</span>
          <Primitive.Close
            render={
              <Button variant="ghost" size="iconXs" aria-label={t('graph.preferences.close')} />
            }
          >
            <Glyph name="cross" />
          </Primitive.Close>
        </header>
        {children}
      </PopoverContent>
    </Popover>
  )
}
