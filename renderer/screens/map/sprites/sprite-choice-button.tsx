import type { MapIconDefinition } from '@pages/features/maps/sprites/sprite-definition'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import { useCallback, useState } from 'react'
import { SpritePreviewCanvas } from './sprite-preview-canvas'

type Props = {
  readonly definition: MapIconDefinition
  readonly isSelected: boolean
  readonly onClick: () => void
}

/** Loads its picture once it has come near the visible part of the `[data-sprite-scroller]` it is in. */
export function SpriteChoiceButton({ definition, isSelected, onClick }: Props) {
  const [isNear, setIsNear] = useState(false)
  const watch = useCallback((button: HTMLElement | null) => {
    if (!button) return
    const observer = new IntersectionObserver(
      entries => entries.some(entry => entry.isIntersecting) && setIsNear(true),
      { root: button.closest('[data-sprite-scroller]'), rootMargin: '96px', threshold: 0.01 },
    )
    observer.observe(button)
    return () => observer.disconnect()
  }, [])
  return (
    <Tooltip>
      <TooltipTrigger
        ref={watch}
        delay={200}
        aria-label={definition.label}
        aria-pressed={isSelected}
        className="map-tile"
        onClick={onClick}
      >
        {isNear && <SpritePreviewCanvas definition={definition} size={48} />}
      </TooltipTrigger>
      <TooltipContent side="bottom">{definition.label}</TooltipContent>
    </Tooltip>
  )
}
